import {
  translateFromFormResult,
  translateToFormResult,
  type FieldMetadata,
  type ResultDataEntry,
} from '#/forms-engine'
import { isSame } from '#/state/edits'
import { answerText } from './answers'

/** By the ids of the questions: so each is compared with what others have answered. */
export type AnswersByQuestion = Record<string, ResultDataEntry>

/** In the words of the form, which the stored ones need not be. */
export function answersByQuestion(
  questions: readonly FieldMetadata[],
  answers: readonly ResultDataEntry[] | null | undefined,
): AnswersByQuestion {
  const { result_data } = translateToFormResult(translateFromFormResult({ result_data: answers }), questions)
  return Object.fromEntries(result_data.map((answer) => [answer.field_id, answer]))
}

/** A question that nobody has answered may have an entry all the same. */
export const isSameAnswer = (one: unknown, other: unknown): boolean =>
  isSame(one, other) || [one, other].every((answer) => !answerText(answer as ResultDataEntry | undefined))
