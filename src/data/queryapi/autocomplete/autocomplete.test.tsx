/*
 * Tests `AutocompleteFetch` together with the searches and reads beneath it; only the `query`
 * method of the two GraphQL clients is replaced. `server` maps root fields to rows, and a field
 * that is absent there makes its request fail, so deleting a key plays a lost answer. `asked`
 * records the operation and variables of each request. Caches outlive a single manager, so the
 * session is cleared before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { clearSessionData } from '#/util/sessionEnd'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { personalClient, standardClient } from '../../clients/GraphQLBatchClient'
import { AutocompleteFetch, type ChoiceRequest } from './AutocompleteFetch'

/** What the server has under each root field; without it the request fails. */
let server: Record<string, object[]>
const asked = vi.fn<(operation: string, variables: Record<string, unknown>) => void>()

// Later tests switch the connection and fill the caches, so each one starts online, with an ended
// session and one row on the server.
beforeEach(() => {
  clearSessionData()
  asked.mockReset()
  OfflineStore.setConnection('online')
  AppStore.device.readyResolve()
  server = { Autocomplete: [{ label: 'Ann', value: 7 }] }
  for (const client of [personalClient, standardClient])
    vi.spyOn(client, 'query').mockImplementation(async (payload) => {
      const { query, variables = {} } = payload as { query: string; variables?: Record<string, unknown> }
      // Takes the operation's name and the first word after the first brace, which is the root
      // field. `[^{]*` skips the variable declarations in between, so `query dropahead(…) {
      // Autocomplete(` yields `dropahead` and `Autocomplete`.
      const [, operation, field] = /query (\w+)[^{]*\{\s*(\w+)/.exec(query)!
      asked(operation!, variables)
      const rows = server[field!]
      return rows
        ? { success: true, status: 200, body: { [field!]: rows } as never }
        : { success: false, status: 500, body: null, error: 'lost' }
    })
})

/**
 * Makes a new manager unless one is given; tests that look at `hasData` pass their own, because
 * that memory belongs to the instance.
 */
const ask = (request: Partial<ChoiceRequest> & { type: string }, from = new AutocompleteFetch()) =>
  from.get({ query: '', ...request })

test('asks once in five minutes, for users when a form asks for workers', async () => {
  const request = { type: 'worker', fieldData: { client: '301' } }
  const choices = [{ label: 'Ann', value: 7 }]
  // The two simultaneous searches share one pending promise, and the third finds its rows in the
  // cache, so a single request is left to record.
  expect(await Promise.all([ask(request), ask(request)])).toEqual([choices, choices])
  await ask(request)
  expect(asked.mock.calls).toEqual([['dropahead', expect.objectContaining({ type: 'user', client: 301 })]])
})

test('knows that there is nothing to choose only from an answer to an empty search', async () => {
  const manager = new AutocompleteFetch()
  const hasUsers = async (rows: object[] | undefined, query: string) => {
    if (rows) server.Autocomplete = rows
    else delete server.Autocomplete
    await ask({ type: 'user', query }, manager)
    // Empties the shared caches so that the next call asks the server again. The manager's own
    // memory survives this, and that is what is being tested.
    clearSessionData()
    return manager.hasData('user')
  }
  expect(await hasUsers(undefined, '')).toBe(true)
  expect(await hasUsers([], 'zz')).toBe(true)
  expect(await hasUsers([], '')).toBe(false)
  // The failed search leaves the earlier finding alone: the type was known to be empty and remains
  // so.
  expect(await hasUsers(undefined, '')).toBe(false)
  expect(await ask({ type: 'contact' }, manager)).toEqual([])
  expect(manager.hasData('contact')).toBe(true)
})

test('tells contacts apart by address and kind', async () => {
  server.AutocompleteContacts = [
    { label: 'Ann', id: 1, email: 'ann@example.com', type: 'Client,Supplier' },
    { label: 'Bo', id: 2, email: null, type: '' },
  ]
  const request = { type: 'contact', emailContactDetails: { clientId: 301 } }
  expect(await ask(request)).toEqual([
    { label: 'Ann - ann@example.com (Client, Supplier)', value: 'ann@example.com' },
    { label: 'Bo', value: null },
  ])
  // The null address of the second contact matters only when addresses are the values; by id both
  // can be told apart.
  expect(await ask({ ...request, valueType: 'id' })).toMatchObject([{ value: 1 }, { value: 2 }])
  expect(asked).toHaveBeenCalledWith(
    'AutocompleteContacts',
    expect.objectContaining({ client_id: 301, has_email: true }),
  )
})

test('shows a material’s rate when the tenant wants it', async () => {
  server.Materials = [{ id: 1, name: 'Sand', rate: 4.5 }]
  // The options are built anew at each call, so a changed setting shows at once, whether or not
  // the rows were asked for again.
  const rates = async (value: number) => {
    AppStore.platformSettings = { [PlatformSettingKey.showChargeableItemRate]: value }
    return ask({ type: 'material' })
  }
  expect(await rates(0)).toEqual([{ label: 'Sand', value: 1 }])
  expect(await rates(1)).toEqual([{ label: 'Sand', value: 1, description: '$4.5' }])
})

test('fails when a list can’t be had or a type is unknown', async () => {
  // The server has no rows for tags, and that search has no `noAnswer` to fall back on, so the
  // null turns into an error.
  await expect(ask({ type: 'tag' })).rejects.toThrow()
  await expect(ask({ type: 'cloud' })).rejects.toThrow('AutocompleteFetch: Invalid field type cloud.')
})

test('what the device lacks is asked for once there is a connection', async () => {
  const task = [{ label: 'Ann', value: 7 }]
  const manager = new AutocompleteFetch()
  await storageService.clearAll()
  OfflineStore.setConnection('offline')
  // Nothing is stored for tasks, which gives `noAnswer`: the field looks empty, yet the type is
  // not marked as having no choices.
  expect([await ask({ type: 'task' }, manager), manager.hasData('task')]).toEqual([[], true])
  await storageService.setOfflineData('materials', [])
  expect(await ask({ type: 'material' })).toEqual([])

  OfflineStore.setConnection('online')
  server.Materials = [{ id: 1, name: 'Sand', rate: 4.5 }]
  // The same manager and the same request now reach the server, so the lack found offline was not
  // kept as an answer.
  expect(await ask({ type: 'task' }, manager)).toEqual(task)
  expect(await ask({ type: 'material' })).toMatchObject([{ label: 'Sand' }])
})

test('searches the stored choices without a connection', async () => {
  OfflineStore.setConnection('offline')
  await storageService.setOfflineAutocomplete('task', [
    { label: 'Excavation', value: 1 },
    { label: 'Paving', value: 2 },
  ])
  expect(await ask({ type: 'task', query: 'pav' })).toEqual([{ label: 'Paving', value: 2 }])
  await storageService.setOfflineData('materials', [
    { id: 1, name: 'Sand' },
    { id: 2, name: 'Gravel' },
  ])
  // Unlike the task rows, materials are filtered by `choices` itself, and without regard to case.
  expect(await ask({ type: 'material', query: 'GRAV' })).toMatchObject([{ label: 'Gravel' }])
  expect(asked).not.toHaveBeenCalled()
})

test('tells of a failure only who has opened the field', async () => {
  delete server.Autocomplete
  // Looked up ahead, the search fails without a dialog. The failure is not cached, so the next
  // call asks again, this time with a dialog.
  await ask({ type: 'client', isAhead: true })
  await ask({ type: 'client' })
  expect(vi.mocked(personalClient.query).mock.calls.map(([, showsDialog]) => showsDialog)).toEqual([
    false,
    true,
  ])
})
