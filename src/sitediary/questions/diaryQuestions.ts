import type { SiteDiarySectionsFragment } from '#/data/dashboard/documents'
import {
  translateFromFormResult,
  translateToFormResult,
  type FieldMetadata,
  type ResultDataEntry,
} from '#/forms-engine'
import { answerText } from '#/forms/answers/answers'
import { isSame } from '#/state/edits'
import type { RecordEdit } from '../sectionChange'

export interface DiaryQuestions {
  questions: { fields: FieldMetadata[] }
  answers: ResultDataEntry[]
}

function parse(text: string | null | undefined): unknown {
  try {
    return JSON.parse(text || 'null')
  } catch (error) {
    console.error('[gt]: The questions of a site diary can’t be read:', error)
    return null
  }
}

const listOf = <Item>(value: unknown): Item[] => (Array.isArray(value) ? (value as Item[]) : [])

/** What a diary asks and what was answered; what can't be read counts as nothing. */
export const readDiaryQuestions = ({
  additionalQuestions,
  additionalAnswers,
}: Pick<SiteDiarySectionsFragment, 'additionalQuestions' | 'additionalAnswers'>): DiaryQuestions => ({
  questions: { fields: listOf((parse(additionalQuestions) as { fields?: unknown } | null)?.fields) },
  answers: listOf(parse(additionalAnswers)),
})

type Answers = Record<string, ResultDataEntry>

/** By question, in the words of the form, which the stored ones need not be. */
const inForm = ({ fields }: DiaryQuestions['questions'], answers: readonly ResultDataEntry[]) => {
  const { result_data } = translateToFormResult(translateFromFormResult({ result_data: answers }), fields)
  return Object.fromEntries(result_data.map((answer) => [answer.field_id, answer]))
}
/** A question that nobody has answered may have an entry all the same. */
const isSameAnswer = (one: unknown, other: unknown) =>
  isSame(one, other) || [one, other].every((answer) => !answerText(answer as ResultDataEntry | undefined))

/** The answers that somebody gives to what a diary has `asked`. */
export const answersEdit = (
  asked: DiaryQuestions,
  given: readonly ResultDataEntry[],
): RecordEdit<Answers> => ({
  before: inForm(asked.questions, asked.answers),
  own: inForm(asked.questions, given),
  isSame: isSameAnswer,
  find: (diary) => inForm(asked.questions, readDiaryQuestions(diary).answers),
  describe: (id, newest) => answerText(newest[id]) || '–',
  toChange(changes, _, diary) {
    const isChanged = ({ field_id }: ResultDataEntry) => field_id in changes
    const theirs = readDiaryQuestions(diary).answers.filter((one) => !isChanged(one))
    const answers = JSON.stringify([...theirs, ...given.filter(isChanged)])
    return {
      input: { additionalQuestions: { answers, questions: diary.additionalQuestions } },
      show: () => ({ additionalAnswers: answers }),
    }
  },
})
