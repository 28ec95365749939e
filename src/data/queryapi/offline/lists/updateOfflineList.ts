import { sessionVar } from '#/util/sessionVar'
import { offlineDataPrefix, parseStored } from '#/offline/storageKeys'
import { storageService } from '#/offline/storageService'
import type { OfflineListName, OfflineRecords } from './offlineLists'

/** Another one for each session. */
const session = sessionVar(() => ({}))

/** The last change of each list; the next one waits for it. */
const turns = new Map<string, Promise<unknown>>()

/** For changes that must happen whoever has gone meanwhile. */
export function changeInTurn(list: string, change: () => Promise<void>): Promise<void> {
  const before = turns.get(list) ?? Promise.resolve()
  const turn = before.catch(() => undefined).then(change)
  turns.set(list, turn)
  return turn
}

type Rows<Name extends OfflineListName> = OfflineRecords[Name][]

const read = async <Name extends OfflineListName>(list: Name) =>
  (await storageService.getOfflineData(list)) as Rows<Name> | null

/** The list as the changes until now leave it; null when it was never stored. */
export async function getOfflineList<Name extends OfflineListName>(list: Name): Promise<Rows<Name> | null> {
  await turns.get(list)?.catch(() => undefined)
  return read(list)
}

/**
 * The one way to change a list: one change at a time, each made on what the one before has left, also in another tab:
 * `change` is called again on what lies there by then. Done when it lies on the device. What one user began is not
 * written once they have gone.
 */
export function updateOfflineList<Name extends OfflineListName>(
  list: Name,
  change: (rows: Rows<Name>) => Rows<Name>,
): Promise<void> {
  const begun = session()
  return changeInTurn(list, async () => {
    const rows = await read(list)
    if (session() !== begun) return
    const changed = change(rows ?? [])
    const isUnchanged = rows?.length === changed.length && rows.every((row, place) => row === changed[place])
    if (isUnchanged) return
    const key = `${offlineDataPrefix}${list}` as const
    await storageService.changeItem(key, (stored) =>
      session() === begun ? change((parseStored(key, stored) ?? []) as Rows<Name>) : stored,
    )
  })
}

/** For what lies elsewhere too, or is at the server: a device without room for it keeps nobody from their work. */
export const updateIfThereIsRoom: typeof updateOfflineList = (list, change) =>
  updateOfflineList(list, change).catch((error: unknown) =>
    console.error(`[gt]: Unable to change the ${list} on the device:`, error),
  )
