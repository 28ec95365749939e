import type { StoreObject } from '@apollo/client'
import { isJoined } from './queryPolicies'

interface Answer {
  askedAt: number
  question: string
  records: Map<string, StoreObject>
}

/** A question is given up earlier than this. */
const LONGEST_ANSWER = 120_000

/**
 * What the answers of the last minutes have brought. One that was asked for earlier and comes later takes nothing of it
 * back, whichever questions they answer.
 */
export class LatestAnswers {
  private answers: Answer[] = []

  /** For the records of an answer: gives of each what no newer one has brought. */
  take(askedAt: number, variables: object = {}): (id: string, record: StoreObject) => StoreObject {
    const answer: Answer = { askedAt, question: JSON.stringify(variables), records: new Map() }
    const newer = this.answers.filter((other) => other.askedAt > askedAt)
    const earliest = performance.now() - LONGEST_ANSWER
    this.answers = [...this.answers.filter((other) => other.askedAt > earliest), answer]
    return (id, record) => {
      answer.records.set(id, { ...answer.records.get(id), ...record })
      const known = newer.filter(({ records }) => records.has(id))
      if (known.length === 0) return record
      const isNewest = (field: string) =>
        !known.some(
          ({ records, question }) =>
            field in records.get(id)! && (question === answer.question || !isJoined(field)),
        )
      return Object.fromEntries(Object.entries(record).filter(([field]) => isNewest(field)))
    }
  }

  forget(): void {
    this.answers = []
  }
}
