import type { SiteDiarySectionsFragment, SupervisorSaveSiteDiaryInput } from '#/data/dashboard/documents'
import { isSame, valueText } from '#/state/edits'

type Fields = Record<string, unknown>

/** A save names a linked record by its id, and the parts of a docket one by one. */
const nameInRecord = (name: string) =>
  name.startsWith('docket') ? 'capturedDockets' : name.replace(/Id$/, '')
const essenceOf = (value: unknown) => (Object(value) as { id?: string }).id ?? value

/** What others have made of the very fields that a save changes, since `begunWith` was opened. */
export function findClashes(
  input: SupervisorSaveSiteDiaryInput,
  begunWith: object,
  newest: SiteDiarySectionsFragment,
): string[] {
  const { updateNotes, updateMaterialTransactions, updateOrderActivityActuals, quantity } = input
  const [change] = updateNotes ?? updateMaterialTransactions ?? updateOrderActivityActuals ?? [quantity]
  const records = [newest.notes, newest.materialTransactions, newest.orderActivityActuals].flat()
  const now = (
    quantity ? newest.outputActual : records.find((one) => one?.id === Object(change).id)
  ) as Fields
  const changed = Object.entries(change ?? {}).filter(([name, own]) => {
    const theirs = now?.[nameInRecord(name)]
    return (
      theirs !== undefined &&
      !isSame(theirs, (begunWith as Fields)[nameInRecord(name)]) &&
      !isSame(essenceOf(theirs), own)
    )
  })
  return changed.map(([name]) => valueText(now[nameInRecord(name)]))
}
