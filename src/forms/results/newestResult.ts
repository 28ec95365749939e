import { takeUpAnswers, type Said } from '#/data/queryapi/offline/formEdits'
import { getFormResult } from '#/data/queryapi/reads'
import type { FormResult } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import type { FieldMetadata } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'

/** A result as it is now, not as a list had it; null when it can't be had. */
export function readNewest(id: string, { isQuiet = true } = {}): Promise<FormResult | null> {
  PagedStore.formResults.flushCache()
  return getFormResult(id, { isQuiet })
}

/** The user's answers, which began with `before`, over what others have made of the result. */
export const overOthers = (before: Said, own: Said, newest: FormResult): Promise<Said> =>
  takeUpAnswers({ before, own, newest }, (question) => titleOf(newest, question))

/** The question, or whom the form is about. */
function titleOf({ form }: FormResult, question: string): string {
  const fields = (form.display_meta?.fields ?? []) as FieldMetadata[]
  const asked = fields.find(({ id }) => String(id) === question)?.question
  return asked ?? t(question[0]!.toUpperCase() + question.slice(1))
}
