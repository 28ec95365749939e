/**
 * Cuts one page out of a list that is already whole in memory and returns it in a server's
 * connection shape. A cursor is the base64 form of a position in that list, so it fits only while
 * the items keep their places. `after` and `before` set the window first; then `first` shortens it
 * from the end, and `last` keeps the tail of what remains.
 */
export interface PageArguments {
  first?: number | null
  after?: string | null
  last?: number | null
  before?: string | null
}

/** A page of a list in the form in which a server gives it. */
export interface Connection<Item> {
  edges: { __typename?: string; cursor: string; node: Item }[]
  pageInfo: {
    __typename: 'PageInfo'
    startCursor: string | null
    endCursor: string | null
    hasPreviousPage: boolean
    hasNextPage: boolean
  }
}

const PREFIX = 'arrayconnection:'
const toCursor = (position: number) => btoa(PREFIX + position)

/** The position that a cursor names; nothing for a text that is no cursor. */
function toPosition(cursor: string | null | undefined): number | undefined {
  if (!cursor) return undefined
  try {
    const text = atob(cursor)
    return /^arrayconnection:\d+$/.test(text) ? Number(text.slice(PREFIX.length)) : undefined
  } catch {
    return undefined
  }
}

export function pageOf<Item>(
  items: readonly Item[],
  page: PageArguments,
  typeName: string,
): Connection<Item> {
  const { first, last } = page
  for (const [name, size] of Object.entries({ first, last }))
    if (size != null && size < 0) throw new Error(`Argument "${name}" must be a non-negative integer`)
  const after = toPosition(page.after)
  const before = toPosition(page.before)
  const lower = after === undefined ? 0 : after + 1
  const upper = Math.min(before ?? items.length, items.length)
  // Of 10 items, `after` at position 2 and `first` 4 give the window 3 to 10 and the page 3 to 7,
  // with `hasNextPage` true. Crossed cursors leave `start` beyond `end`, and the slice is empty.
  let [start, end] = [lower, upper]
  if (first != null) end = Math.min(end, start + first)
  if (last != null) start = Math.max(start, end - last)
  const edges = items.slice(start, end).map((node, i) => ({
    __typename: `${typeName}Edge`,
    cursor: toCursor(start + i),
    node,
  }))
  return {
    edges,
    pageInfo: {
      __typename: 'PageInfo',
      startCursor: edges[0]?.cursor ?? null,
      endCursor: edges.at(-1)?.cursor ?? null,
      hasPreviousPage: last != null && start > lower,
      hasNextPage: first != null && end < upper,
    },
  }
}
