import { isReference, type StoreObject, type StoreValue } from '@apollo/client'
import { isJoined } from './queryPolicies'

interface Answer {
  askedAt: number
  question: string
  records: Map<string, StoreObject>
}

/** A question is given up earlier than this. */
const LONGEST_ANSWER = 120_000

/** A record without a key of its own: it lies inside the one that names it. */
const isPart = (value: StoreValue): value is StoreObject =>
  !!value && typeof value === 'object' && !Array.isArray(value) && !isReference(value)

/**
 * What the answers of the last minutes have brought. One that was asked for earlier and comes later takes nothing of it
 * back, whichever questions they answer.
 */
export class LatestAnswers {
  private answers: Answer[] = []

  /** For the records of an answer: gives of each what no newer one has brought. */
  take(askedAt: number, variables: object = {}): (id: string, record: StoreObject) => StoreObject {
    const answer: Answer = { askedAt, question: JSON.stringify(variables), records: new Map() }
    const newer = this.answers
      .filter((other) => other.askedAt > askedAt)
      .sort((a, b) => a.askedAt - b.askedAt)
    const earliest = performance.now() - LONGEST_ANSWER
    this.answers = [...this.answers.filter((other) => other.askedAt > earliest), answer]
    return (id, record) => {
      answer.records.set(id, { ...answer.records.get(id), ...record })
      const newestWith = (field: string) =>
        newer.findLast(
          ({ records, question }) =>
            field in (records.get(id) ?? {}) && (question === answer.question || !isJoined(field)),
        )
      return Object.fromEntries(
        Object.entries(record).flatMap(([field, value]) => {
          const newest = newestWith(field)?.records.get(id)?.[field]
          if (newest === undefined) return [[field, value]]
          return isPart(value) && isPart(newest) ? [[field, { ...value, ...newest }]] : []
        }),
      )
    }
  }

  forget(): void {
    this.answers = []
  }
}
