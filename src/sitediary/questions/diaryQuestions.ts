import type { SiteDiarySectionsFragment } from '#/data/dashboard/documents'
import type { FieldMetadata, ResultDataEntry } from '#/forms-engine'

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
