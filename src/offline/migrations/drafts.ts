import { hasDatabase } from '#/device/database'
import { SqliteDatabase, type DraftTable, type SavedItemRow } from '../SqliteDatabase'
import type { StorageKey } from '../storageKeys'
import { storageService } from '../storageService'
import { wait } from '#/util/wait'

const tablesByKey = [
  ['forms_multisave', 'form_result'],
  ['crew_timesheets_multisave', 'site_diary'],
  ['dockets_multisave', 'digital_docket'],
] as const satisfies [StorageKey, DraftTable][]

/** Phones keep their drafts in a database since then. */
export async function moveDraftsToDatabase(): Promise<void> {
  if (!hasDatabase()) return
  const database = new SqliteDatabase()
  for (const [key, table] of tablesByKey) {
    const drafts = Object.entries(await storageService.getItem(key, {}))
    await Promise.all(
      drafts.map(([savedId, { id, title, item, createdTime, updatedTime, allocationId, orderId }]) =>
        database.insert(table, {
          id: savedId,
          parentId: id,
          title,
          item,
          createdTime,
          updatedTime,
          allocationId,
          orderId,
        }),
      ),
    )
  }
}

/** A form draft that waits for its owner's session, to be sent. */
export interface HandedOverDraft extends SavedItemRow {
  owner: { tenantId: string; userId: number } | null
}

/** Unfinished forms are kept on the server since then: the drafts leave the form list and wait to be sent. */
export async function handOverFormDrafts(): Promise<void> {
  if (!hasDatabase()) return
  await wait(10_000)
  const database = new SqliteDatabase()
  const rows = await database.findAll('form_result')
  if (rows.length === 0) return
  const waiting = await storageService.getItem('offline.formDraftsToSend', [])
  const user = await storageService.getItem('user')
  const owner = user && { tenantId: user.tenant_id, userId: Number(user.user_id) }
  const ids = new Set(rows.map((row) => row.id))
  await storageService.setItem('offline.formDraftsToSend', [
    ...waiting.filter((row) => !ids.has(row.id)),
    ...rows.map((row) => ({ ...row, owner })),
  ])
  // Row by row: a draft that could not be read stays.
  await Promise.all(rows.map((row) => database.remove('form_result', row.id)))
}
