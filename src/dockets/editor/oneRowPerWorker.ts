import type { DigitalDocketTemplate } from '#/data/queryapi/records'
import type { FieldId, FieldMetadata, FormMetadata, Validation } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { TemplateFieldIDs } from '#/util/templateFieldIds'

type Rows = readonly (Readonly<Record<FieldId, { value?: unknown } | null>> | null)[]

/** Each row that has a worker of another row says so. */
const oneRowPerWorker =
  (workerField: FieldId): Validation =>
  ({ fieldValue, formValue }) => {
    const worker = Object(fieldValue).value
    if (!worker) return []
    const rows = (formValue[TemplateFieldIDs.Workers] ?? []) as Rows
    const same = rows.filter((row) => String(row?.[workerField]?.value) === String(worker))
    return same.length > 1 ? [t('digitalDockets.error.oneRowPerUserInArray')] : []
  }

/** The first question of a docket lists its workers, and the first field of each row is the worker. */
export function withOneRowPerWorkerRule(template: DigitalDocketTemplate): FormMetadata {
  const [workers, ...questions] = (template.display_meta?.fields ?? []) as FieldMetadata[]
  const [worker, ...others] = workers?.field?.fields ?? []
  if (!workers?.field || !worker) return template
  const fields = [{ ...worker, validation: oneRowPerWorker(worker.id) }, ...others]
  return {
    ...template,
    display_meta: { fields: [{ ...workers, field: { ...workers.field, fields } }, ...questions] },
  }
}
