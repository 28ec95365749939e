import type { FieldId, FieldMetadata, ResultDataEntry } from '#/forms-engine'
import { TemplateFieldIDs } from '#/util/templateFieldIds'

interface Docket {
  result_data?: readonly object[] | null
}
interface Template {
  display_meta?: { fields: readonly object[] } | null
}

/** The one question that every docket has: who worked. */
export const workersQuestion = ({ display_meta }: Template): FieldMetadata | undefined =>
  (display_meta?.fields as FieldMetadata[] | undefined)?.find(({ id }) => id === TemplateFieldIDs.Workers)

/** What the rows of that question say to the field of a type, such as "worker"; unanswered ones are left out. */
export function labelsInRows(docket: Docket, template: Template, type: string): string[] {
  const field: FieldId =
    workersQuestion(template)?.field?.fields?.find((one) => one.type === type)?.id ?? type
  const answers = (docket.result_data ?? []) as readonly ResultDataEntry[]
  const rows = answers.find(({ field_id }) => field_id === TemplateFieldIDs.Workers)?.results ?? []
  return rows.flatMap(({ results }) => results?.find(({ field_id }) => field_id === field)?.label || [])
}
