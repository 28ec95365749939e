/*
 * Cuts one page out of a list held in memory. A cursor is the base64 of a row's index, so it
 * points to the same record only while the list keeps its order.
 */
import { Refusal } from '../http'

export interface Page {
  first?: number | null
  after?: string | null
  last?: number | null
  before?: string | null
}

const cursorAt = (index: number) => Buffer.from(`row:${index}`).toString('base64')

function position(cursor: string): number {
  const index = /^row:(\d+)$/.exec(Buffer.from(cursor, 'base64').toString())?.[1]
  // Row 0 passes, since the match is the text "0" and not a number.
  if (!index) throw new Refusal(400, `"${cursor}" is not a cursor`)
  return Number(index)
}

/** A list in pages, as the GraphQL Cursor Connections Specification tells it. */
export function connection<Node>(nodes: Node[], { first, after, last, before }: Page = {}) {
  if ((first ?? 0) < 0 || (last ?? 0) < 0) throw new Refusal(400, 'A page cannot have less than no rows')
  const from = after ? position(after) + 1 : 0
  const to = before ? position(before) : nodes.length
  const end = first == null ? to : Math.min(to, from + first)
  // `last` counts back from the end that `first` has set: of 5 rows, first 3 and last 2 give rows
  // 1 and 2.
  const start = last == null ? from : Math.max(from, end - last)
  const edges = nodes.slice(start, end).map((node, i) => ({ cursor: cursorAt(start + i), node }))
  return {
    edges,
    pageInfo: {
      hasNextPage: end < to,
      hasPreviousPage: start > from,
      startCursor: edges[0]?.cursor ?? null,
      endCursor: edges.at(-1)?.cursor ?? null,
    },
  }
}
