import type { SiteDiarySectionsFragment } from '#/data/dashboard/documents'
import type { FieldMetadata, ResultDataEntry } from '#/forms-engine'
import { answersByQuestion, isSameAnswer, type AnswersByQuestion } from '#/forms/answers/answersByQuestion'
import { answerText } from '#/forms/answers/answers'
import { told } from '#/state/edits'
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

/** The answers that somebody gives to what a diary has `asked`. */
export const answersEdit = (
  asked: DiaryQuestions,
  given: readonly ResultDataEntry[],
): RecordEdit<AnswersByQuestion> => ({
  before: answersByQuestion(asked.questions.fields, asked.answers),
  own: answersByQuestion(asked.questions.fields, given),
  isSame: isSameAnswer,
  find: (diary) => answersByQuestion(asked.questions.fields, readDiaryQuestions(diary).answers),
  describe: (id, newest) =>
    told(
      asked.questions.fields.find((field) => String(field.id) === id)?.question ?? '',
      answerText(newest[id]),
    ),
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
