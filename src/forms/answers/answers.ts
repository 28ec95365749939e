import {
  FieldDefinitionsStore,
  translateFromFormResult,
  ValidationService,
  type FieldMetadata,
  type ResultDataEntry,
} from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { spanText } from '../review/buildReviewAnswers'

type Answer = Partial<ResultDataEntry>

/** A chosen record goes by its name. */
const nameOf = (value: unknown) => (Object(value) as { label?: string }).label ?? value

/** One answer in words; an empty text when there is none. */
export function answerText(answer: Answer | null | undefined): string {
  const { value, value1, value2, label, other, filenames = [], attachment, results = [] } = answer ?? {}
  const parts = [
    ...(label ? [label] : [value].flat().map(nameOf)),
    other,
    (value1 || value2) && spanText(answer!),
    ...filenames,
    attachment && t('Signature'),
    ...results.map(answerText),
  ]
  return parts.filter((part) => part || part === 0).join(', ')
}

/** Each question with its answer in words, in the order of the questions. */
export const getQuestionAnswers = (
  questions: readonly Pick<FieldMetadata, 'id' | 'question'>[],
  answers: readonly ResultDataEntry[],
): { question: string; answer: string }[] =>
  questions.map(({ id, question }, place) => ({
    question: `Q${place + 1}.  ${question}`,
    answer: answerText(answers.find(({ field_id }) => field_id === id)),
  }))

export const hasAnyAnswer = (answers: readonly Answer[]): boolean => answers.some(answerText)

/** The questions for whose sake the form would keep its user from submitting these answers. */
export function getUnansweredRequiredFields(
  { fields = [] }: { fields?: readonly FieldMetadata[] },
  answers: readonly ResultDataEntry[] | null | undefined,
): FieldMetadata[] {
  const store = new FieldDefinitionsStore()
  const value = store.withDefaults(fields, translateFromFormResult({ result_data: answers }))
  // Here nobody can tell whether there is anything to choose.
  return new ValidationService(store, { hasData: () => false }).findInvalid(fields, value)
}

export const hasUnansweredRequiredFields = (
  ...asked: Parameters<typeof getUnansweredRequiredFields>
): boolean => getUnansweredRequiredFields(...asked).length > 0
