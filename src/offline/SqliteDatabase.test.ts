/*
 * Checks that drafts come back from a phone's database as they went in, and that a failure is
 * logged and answered with a default instead of thrown. `start` plays a new run of the app;
 * handing it the same `sqlite` twice lets the second run find the data of the first. Since callers
 * see no errors, the tests look for them in `logged`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { recordedSqlite } from '#/testing/recordedSqlite'
import { leavePhone, playPhone } from '#/testing/recording'

const logged: string[] = []

/** Each test has a freshly started app: the database is opened once per run. */
async function start(sqlite?: Awaited<ReturnType<typeof recordedSqlite>>) {
  // The opened database is held in a variable of the module, so the modules are reset before the
  // imports; `host` is imported afresh too, or `logError` would be set on an object that the new
  // `SqliteDatabase` doesn't use.
  vi.resetModules()
  const { host } = await import('./host')
  Object.assign(host, { logError: (error: Error) => void logged.push(error.message) })
  const phone = playPhone({}, { CapacitorSQLite: sqlite ?? (await recordedSqlite()) })
  const { SqliteDatabase } = await import('./SqliteDatabase')
  return { phone, database: new SqliteDatabase(), SqliteDatabase }
}

beforeEach(() => void logged.splice(0))
afterEach(leavePhone)

/**
 * The quote and semicolon in the title would break a statement put together from text; they pass
 * because the values are bound to marks.
 */
const row = {
  id: '1714953600000',
  parentId: 12,
  title: "Site's form; DROP TABLE form_result",
  item: { id: '1714953600000', result_data: [{ value: 'ü' }] },
  createdTime: '2024-05-06T07:00:00+10:00',
  updatedTime: '2024-05-06T08:00:00+10:00',
  orderId: 5,
  allocationId: null,
  ownedBy: 'acme/7',
}

it('gives rows back as they were written, and replaces them whole', async () => {
  const { database } = await start()
  expect(await database.findAll('form_result')).toEqual([])
  expect(await database.insert('form_result', row)).toBe(1714953600000)
  expect(await database.findAll('form_result')).toEqual([row])
  expect(await database.findAll('site_diary')).toEqual([])
  // Replaced, not merged: fields that are not given end up null.
  await database.insert('form_result', { id: row.id, title: 'New' })
  expect(await database.findAll('form_result')).toEqual([
    {
      ...Object.fromEntries(Object.keys(row).map((field) => [field, null])),
      id: row.id,
      title: 'New',
    },
  ])
})

it('removes one row or all', async () => {
  const { database } = await start()
  for (const id of ['1', '2', '3']) await database.insert('digital_docket', { id })
  await database.remove('digital_docket', '2')
  await database.remove('digital_docket', 99)
  expect((await database.findAll('digital_docket')).map(({ id }) => id)).toEqual(['1', '3'])
  await database.clear('digital_docket')
  expect(await database.findAll('digital_docket')).toEqual([])
  expect(logged).toEqual([])
})

it('has everything after a reload, which finds its old connection still open', async () => {
  const sqlite = await recordedSqlite()
  const { database } = await start(sqlite)
  await database.insert('form_result', row)
  const { database: later } = await start(sqlite)
  expect(await later.findAll('form_result')).toEqual([row])
  expect(logged).toEqual([])
})

it('answers with defaults while the database can’t be opened, and tries again with the next instance', async () => {
  const sqlite = await recordedSqlite()
  let isBroken = true
  const { database, SqliteDatabase } = await start({
    ...sqlite,
    open: (options) => {
      if (isBroken) throw new Error('disk I/O error')
      sqlite.open(options)
    },
  })
  expect(await database.findAll('form_result')).toEqual([])
  // The default is `Number(row.id)`, the same number that a successful write gives, so the result
  // doesn't tell the two apart.
  expect(await database.insert('form_result', row)).toBe(1714953600000)
  await database.clear('form_result')
  // One entry for three calls: `open` logs its failure, and the statements after it return their
  // defaults without logging.
  expect(logged).toEqual(['SQLite could not open DB'])
  isBroken = false
  // The failed `open` cleared the shared promise, so this instance opens anew, while `database`
  // keeps its null.
  const next = new SqliteDatabase()
  await next.insert('form_result', row)
  expect(await next.findAll('form_result')).toEqual([row])
})

it('leaves a row alone that it can’t read, and gives the others', async () => {
  const sqlite = await recordedSqlite()
  const { database } = await start(sqlite)
  await database.insert('form_result', row)
  await database.insert('form_result', { id: '7' })
  // Half a JSON text, written past the class: `JSON.parse` throws in `toRow`, and that row alone
  // is left out of the result.
  const statement = `UPDATE form_result SET item = '{"half' WHERE id = 7`
  sqlite.run({ database: 'groundtally', statement, values: [] } as never)
  expect(await database.findAll('form_result')).toEqual([row])
  expect(logged).toEqual(['SQLite could not SELECT'])
})
