import type { SiteDiarySectionsFragment } from '#/data/dashboard/documents'
import {
  translateFromFormResult,
  translateToFormResult,
  type FieldMetadata,
  type ResultDataEntry,
} from '#/forms-engine'
import { answerText } from '#/forms/answers/answers'
import { changesIn, isSame, layOver } from '#/state/edits'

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

/**
 * The given answers over those of others since the form began; `clashes` are theirs to questions that both have answered.
 * `tried` went out before, and nobody has heard whether it has arrived.
 */
export function overOthers(
  begun: DiaryQuestions,
  given: readonly ResultDataEntry[],
  theirs: DiaryQuestions,
  tried: readonly ResultDataEntry[] = [],
) {
  const [first, sent, own, newest] = [begun.answers, tried, given, theirs.answers].map((one) =>
    inForm(begun.questions, one),
  ) as [Answers, Answers, Answers, Answers]
  const arrived = Object.entries(newest).filter(
    ([id, answer]) => id in sent && isSameAnswer(answer, sent[id]),
  )
  const before = { ...first, ...Object.fromEntries(arrived) }
  const changes = changesIn(own, before, isSameAnswer)
  const isChanged = ({ field_id }: ResultDataEntry) => field_id in changes
  return {
    answers: [...theirs.answers.filter((one) => !isChanged(one)), ...given.filter(isChanged)],
    clashes: layOver({ before, own, newest, isSame: isSameAnswer }).contested.map(
      (id) => answerText(newest[id]) || '–',
    ),
  }
}
