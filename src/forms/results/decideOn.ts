import type { Form } from '#/data/queryapi/records'
import type { FieldMetadata } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { areTheirsMeant } from '#/state/edits'

/** Asks the user whose answers count, where others have given the same ones meanwhile: by question, or whom the form is about. */
export const decideOn =
  ({ display_meta }: Pick<Form, 'display_meta'>) =>
  (contested: readonly string[]): Promise<boolean> => {
    const fields = (display_meta?.fields ?? []) as FieldMetadata[]
    const titleOf = (question: string) =>
      fields.find(({ id }) => String(id) === question)?.question ??
      t(question[0]!.toUpperCase() + question.slice(1))
    return areTheirsMeant(contested.map(titleOf))
  }
