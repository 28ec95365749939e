import { textOf } from '#/state/edits'

interface Row {
  id: string
}
const saysOf = (row: Row) => textOf({ ...row, id: undefined })

/**
 * A record that somebody has on screen, as a diary has it by now. Whoever signs the diary in its older design makes its notes
 * anew: then it is the one that says the same. `known`: what else was there when it was shown.
 */
export const findAgain = <Found extends Row>(
  rows: readonly Found[] | null | undefined,
  shown: Found,
  known: readonly Row[] = [],
): Found | undefined =>
  rows?.find(({ id }) => id === shown.id) ??
  rows?.find((row) => saysOf(row) === saysOf(shown) && !known.some(({ id }) => id === row.id))
