/*
 * Puts data of earlier versions into page storage, `storageService` or a played phone, runs
 * `migrate` or single steps, and reads back what is stored. The first group replaces the steps
 * with spies and looks at which of them run; the later tests look at what the steps do to the
 * data. What the code tells the user or logs lands in two shared lists, which are emptied before
 * each test.
 */
import { get, set } from 'idb-keyval'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { files } from '#/device/files'
import { recordedSqlite } from '#/testing/recordedSqlite'
import { leavePhone, playPhone, type RecordedPhone } from '#/testing/recording'
import { host } from '../host'
import { FormProgressStore } from '../progressStores'
import { rememberedPassword } from '../rememberedPassword'
import { SqliteDatabase } from '../SqliteDatabase'
import { migrate } from '../storageStart'
import { storageService } from '../storageService'
import { sortAttachments } from './attachments'
import { storageMigrations } from './index'

/**
 * One entry for each call of `showWhatsNew`, so a call with no keys would show too.
 */
const news: string[][] = []
const logged: string[] = []
/**
 * One database serves all tests; those on a phone therefore clear the form drafts first.
 */
const sqlite = await recordedSqlite()
const steps = storageMigrations.map(({ version }) => version)

beforeEach(async () => {
  await storageService.clearAll()
  localStorage.clear()
  // Emptied in place, because the functions given to `host` push to these same arrays.
  news.length = logged.length = 0
  Object.assign(host, {
    showWhatsNew: (keys: string[]) => void news.push(keys),
    logError: (error: Error) => void logged.push(error.message),
  })
})
afterEach(leavePhone)

const storedVersion = () => storageService.getItem('local_db_version')

describe('the version of the stored data', () => {
  /** Runs the start with the steps replaced, and gives the versions of those that ran. */
  async function startFrom(version: string | null, failing?: string) {
    const ran: string[] = []
    for (const migration of storageMigrations)
      vi.spyOn(migration, 'step').mockImplementation(async () => {
        // Noted before the throw, so a failing step counts among those that ran.
        ran.push(migration.version)
        if (migration.version === failing) throw new Error('no')
      })
    // With null no version is stored at all, as on a device where the app has never run.
    if (version) await storageService.setItem('local_db_version', version)
    await migrate()
    return ran
  }

  // A version that is missing, current, newer or unreadable runs nothing. From 5.6.0 the step of
  // that same version stays out, as it has to be newer. 5.10.9 comes before 5.11.0 because the
  // parts are compared as numbers; as text, too, 5.9 would come after 5.11. `steps.slice(2)`
  // begins with 5.5.0.
  it.each([
    [null, [], []],
    ['9.4.3', [], []],
    ['99.0.0', [], []],
    ['{"half', [], []],
    ['5.6.0', ['5.8.0', '5.11.0'], ['whatsNew.menuChanges']],
    ['5.10.9', ['5.11.0'], ['whatsNew.menuChanges']],
    ['1.18.0', steps.slice(2), ['whatsNew.offlineMode', 'whatsNew.menuChanges']],
  ])('from %s runs what is newer, in order, and tells what is new', async (version, expected, keys) => {
    expect(await startFrom(version)).toEqual(expected)
    // Where there is nothing new, `showWhatsNew` is not called, not even with an empty list.
    expect(news).toEqual(keys.length > 0 ? [keys] : [])
    expect(await storedVersion()).toBe('9.4.3')
  })

  it('keeps unsent work when a step fails, and goes on from there', async () => {
    // These must outlast a failed step: they hold work that the server may not have yet, or what
    // is needed to send it.
    const kept = ['offline.queue', 'graph_cache', 'forms_multisave', 'offline.data.new.forms', 'client_id']
    for (const key of [...kept, 'user', 'other']) await set(key, [key])
    // 5.11.0 is missing from the list because the first failure ends the run.
    expect(await startFrom('5.5.0', '5.8.0')).toEqual(['5.6.0', '5.8.0'])
    for (const key of kept) expect(await get(key)).toEqual([key])
    for (const key of ['user', 'other']) expect(await get(key)).toBeUndefined()
    expect(await storedVersion()).toBe('9.4.3')
  })
})

it('makes drafts of today out of the first versions’ saved forms', async () => {
  const result = { order_id: 7, order_resource_date_id: 8, form: { title: 'Prestart' }, result_data: [] }
  // Neither the pair without answers nor the bare 5 has anything at index 1, so both are dropped
  // and form 12 remains.
  localStorage.setItem('forms.inProgress', JSON.stringify([[11, null], 5, [12, result]]))
  // Values were kept as JSON text, hence the inner quotes; they are gone after the move.
  localStorage.setItem('ls.region', '"us"')
  // Older than the first migration, so every step gets its turn.
  await storageService.setItem('local_db_version', '1.0.0')
  await migrate()
  await FormProgressStore.initialise()
  expect(FormProgressStore.findAll()).toMatchObject([
    { id: 12, title: 'Prestart', orderId: 7, allocationId: 8, item: { order_id: 7, result_data: [] } },
  ])
  // Thirteen digits mark an id made on the device; `isServerId` takes only those shorter than
  // eleven.
  expect(FormProgressStore.findAll()[0]!.savedId).toMatch(/^\d{13}$/)
  expect(localStorage.getItem('forms.inProgress')).toBeNull()
  expect(await storageService.getItem('region')).toBe('us')
})

describe('on a phone', () => {
  let phone: RecordedPhone
  let database: SqliteDatabase
  beforeEach(async () => {
    phone = playPhone({}, { CapacitorSQLite: sqlite })
    database = new SqliteDatabase()
    await database.clear('form_result')
  })

  it('moves the secrets of earlier versions into the vault', async () => {
    // Plays the phone's preferences. Removing really deletes here, so an empty map at the end
    // shows that no secret was left behind.
    const old = new Map([
      ['happydays', JSON.stringify(btoa('pass word'))],
      ['jwt', '"old-token"'],
    ])
    phone.answer('Preferences.get', ({ key }) => ({ value: old.get(key) ?? null }))
    phone.answer('Preferences.remove', ({ key }) => void old.delete(key))
    await migrate()
    expect(await rememberedPassword.get()).toBe('pass word')
    expect(await storageService.getItem('jwt')).toBe('old-token')
    expect(old.size).toBe(0)
  })

  // The `$type:file` field is what makes `hasFiles` accept it; the paths are left out, as in older
  // drafts.
  const answer = (names: string[], attachments: string[]) => ({
    '$type:file': true,
    filenames: names,
    attachments,
  })

  it('gives each draft a folder of its own and keeps the files that could not be copied', async () => {
    const inline = 'data:image/jpg;base64,AAAA'
    // One file that can be copied, one that is inline, and one that is not on the device. The
    // missing one makes its copy fail, so the old folder is set aside as `FormsOld` and the unused
    // file survives in it.
    const item = {
      result_data: [{ value: 1 }, answer(['a b.jpg', 'in.jpg', 'gone.jpg'], ['/old/a', inline, '/old/g'])],
    }
    await database.insert('form_result', { id: '1714953600000', item })
    await files().writeText('Forms/a b.jpg', 'A')
    await files().writeText('Forms/unused.jpg', 'U')
    await sortAttachments()
    expect(await files().readText('Forms/1714953600000/a_b.jpg')).toBe('A')
    expect(await files().readText('FormsOld/unused.jpg')).toBe('U')
    // A single entry: the inline file was never tried, and the steps after the failed copy went
    // through.
    expect(logged).toEqual(['Migration script - Failed to copy used form resultData attachments'])
    const [row] = await database.findAll('form_result')
    const [, { attachments }] = (row!.item as { result_data: [object, { attachments: string[] }] })
      .result_data
    // The list keeps its order and length. The space in `a b.jpg` has become an underscore, while
    // `gone.jpg` keeps its name under the folder set aside.
    expect(attachments).toEqual([
      '/_capacitor_file_/data/Forms/1714953600000/a_b.jpg',
      inline,
      '/_capacitor_file_/data/FormsOld/gone.jpg',
    ])
    // A second run, after one that was cut short, changes nothing.
    await sortAttachments()
    // This time the file is found at its new place and copied from there, as it no longer lies
    // directly in `Forms`.
    expect(await files().readText('Forms/1714953600000/a_b.jpg')).toBe('A')
  })

  it('moves the drafts to the database, also when one of them is broken', async () => {
    const good = { id: 12, title: 'Prestart', item: { result_data: 'none' }, createdTime: '2024-05-06' }
    // None of these has a `formResult`, so the 5.5.0 step does not give the good one a new id: it
    // arrives in the database as '3'.
    await storageService.setItem('forms_multisave', { 1: null, 2: 'half', 3: good })
    await storageMigrations.find(({ version }) => version === '5.5.0')!.step()
    await storageMigrations.find(({ version }) => version === '5.6.0')!.step()
    // The good draft has a text where its answers should be, which must not stop the sorting.
    await sortAttachments()
    expect(await database.findAll('form_result')).toMatchObject([
      { id: '3', parentId: 12, title: 'Prestart' },
    ])
  })

  it('hands the form drafts over with their owner, and loses none on the way', async () => {
    await storageService.setItem('user', { tenant_id: 'acme', user_id: 5 })
    // A draft that already waits must stay in the list, ahead of the new ones.
    await storageService.setItem('offline.formDraftsToSend', [{ id: '1' }])
    await database.insert('form_result', { id: '2', title: 'Mine' })
    // The step begins with a wait of ten seconds. Only `setTimeout` is faked, so other timing goes
    // on as usual.
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    // Takes the last migration to be the handing over; a step added after it needs another way to
    // find this one.
    const step = storageMigrations.at(-1)!.step()
    await vi.advanceTimersByTimeAsync(10_000)
    vi.useRealTimers()
    await step
    expect(await database.findAll('form_result')).toEqual([])
    expect(await get('offline.formDraftsToSend')).toMatchObject([
      { id: '1' },
      { id: '2', title: 'Mine', owner: { tenantId: 'acme', userId: 5 } },
    ])
  })
})
