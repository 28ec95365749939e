/*
 * Tests `storageService` first in a browser, where the key-value store holds everything, then on a
 * played phone, which also has preferences and a vault. Where a test calls `get`, `getMany` or
 * `set` of idb-keyval directly, it goes past the service and its values read ahead: to act as
 * another tab, to lay down old data or to see where a value really lies.
 */
import { get, getMany, set } from 'idb-keyval'
import { observable } from 'mobx'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { leavePhone, playPhone } from '#/testing/recording'
import { host } from './host'
import { sharedPreferenceKeys } from './storageKeys'
import { storageService } from './storageService'

beforeEach(() => storageService.clearAll())
afterEach(leavePhone)

describe('in a browser', () => {
  it('gives the default for what is absent or empty', async () => {
    expect(await storageService.getItem('client_id')).toBeNull()
    // The key-value store gives back undefined for all four, so the default applies to a stored
    // `false` or 0 as well. The preferences of a phone differ: see the test of
    // `offline.isForcedOffline`.
    for (const empty of [false, 0, '', null]) {
      await storageService.setItem('client_id', empty)
      expect(await storageService.getItem('client_id', 'default')).toBe('default')
    }
  })

  it('stores plain copies of the moment, whatever it is given', async () => {
    const list = observable([{ allocation: { id: 1 }, name: 'a', run: () => 1, at: new Date(0) }])
    const stored = storageService.setItem('allocation_timesheets', list)
    // Changed before the write is awaited: the name stays 'a' because `setItem` makes its copy in
    // the same step as the call. The copy also drops the function and turns the date into text.
    list[0]!.name = 'changed'
    await stored
    expect(await storageService.getItem('allocation_timesheets')).toEqual([
      { allocation: { id: 1 }, name: 'a', at: '1970-01-01T00:00:00.000Z' },
    ])
  })

  it('gives back every field, whatever its name', async () => {
    // Parsed from text, because in an object literal `__proto__` would set the prototype instead
    // of making a field. A copy that assigns field by field would lose it in the same way.
    const answers = JSON.parse('{"__proto__":{"value":1},"constructor":2,"toString":null}')
    await storageService.setItem('settings', answers)
    const stored = await storageService.getItem('settings')
    expect(Object.entries(stored!)).toEqual(Object.entries(answers))
  })

  it('answers one question with what was read ahead, and the next with what another tab wrote since', async () => {
    await storageService.setItem('session_owner', 'acme/1')
    await storageService.setItem('jwt', 'first')
    storageService.readAhead()
    // A write through the service drops what was read ahead for its key, so the next read finds
    // 'own'. The direct `set` below leaves the early 'acme/1' in place, as a write by another tab
    // would.
    await storageService.setItem('jwt', 'own')
    await set('session_owner', 'acme/2')
    const read = () =>
      Promise.all((['session_owner', 'jwt', 'user'] as const).map((key) => storageService.getItem(key)))
    expect(await read()).toEqual(['acme/1', 'own', null])
    // The first round used up the early answer for `session_owner`, so this one goes to the store
    // and finds 'acme/2'.
    expect(await read()).toEqual(['acme/2', 'own', null])
  })

  it('tells everybody who asks that the browser denies all storage', async () => {
    const deny = () => {
      // Thrown by the call itself, not as a rejected promise. Unless the service turns it into a
      // rejection, those who wait for the shared read would get no answer at all.
      throw new DOMException('Cookies are blocked', 'SecurityError')
    }
    // The service imported above is bound to the real library already; a fresh copy of the module
    // is needed for the mock to take hold.
    vi.resetModules()
    vi.doMock('idb-keyval', async (original) => ({ ...(await original()), get: deny, getMany: deny }))
    const { storageService: denied } = await import('./storageService')
    vi.doUnmock('idb-keyval')
    denied.readAhead()
    // `user` is among the keys read ahead and meets the early failure, while `region` is not and
    // starts a read of its own. Both ways must end in a rejection.
    const reads = await Promise.allSettled((['user', 'region'] as const).map((key) => denied.getItem(key)))
    expect(reads.map(({ status }) => status)).toEqual(['rejected', 'rejected'])
  })

  it.each([
    ['unsent work', 'forms_multisave', true],
    ['the dashboard', 'graph_cache', false],
  ] as const)(
    'makes room for %s on a full device, and tells what it could not keep',
    async (_, key, isWork) => {
      const makeRoom = vi.fn(async () => {})
      const notKept = vi.fn<() => void>()
      Object.assign(host, { makeRoom, notKept })
      await storageService.setItem('offline.data.new.materials', [{ id: 1 }])
      // Fails both `set` and `update`, which store by `put`. Deleting still works, so the lists
      // can give way.
      const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
        throw new DOMException('The disk is full', 'QuotaExceededError')
      })
      await expect(storageService.setItem(key, { 1: { item: {} } })).rejects.toThrow('full')
      expect(await storageService.getOfflineData('materials')).toBeNull()
      // Unsent work is tried three times: at first, after the lists are deleted and after
      // `makeRoom`; then `notKept` is called. The dashboard's cache is tried twice, as it may push
      // out the lists but not call on the host, and its loss is not reported.
      expect([makeRoom.mock.calls.length, notKept.mock.calls.length]).toEqual(isWork ? [1, 1] : [0, 0])

      // Now `makeRoom` really helps: the third try for unsent work succeeds and `notKept` stays at
      // one call. For the cache it is not called, so the device stays full and the change fails
      // again.
      makeRoom.mockImplementation(async () => full.mockRestore())
      const written = storageService.changeItem(key, () => ({ 1: { item: {} } }))
      await (isWork ? written : expect(written).rejects.toThrow('full'))
      expect(notKept).toHaveBeenCalledTimes(isWork ? 1 : 0)
    },
  )

  it('clears all but what is kept, which is there at every moment', async () => {
    // The last key is not in `storageKeys`. It goes too, because the keys to remove are listed
    // from the store itself.
    const keys = ['offline.queue', 'jwt', 'jwt_exp', 'of an earlier version']
    await Promise.all(keys.map((key) => set(key, key)))
    localStorage.setItem('navigation_stack', '[]')
    localStorage.setItem('region', 'aus')
    const clearing = storageService.clearAllExcept(['offline.queue', 'jwt'])
    // Asked while the clearing is under way: emptying the whole store and writing the kept values
    // back could fail here.
    expect(await get('offline.queue')).toBe('offline.queue')
    await clearing
    expect(await getMany(keys)).toEqual(['offline.queue', 'jwt', undefined, undefined])
    // `region` stays in `localStorage` although it is not among the kept keys, because shared
    // preferences are passed over there.
    expect(Object.keys(localStorage)).toEqual(['region'])
  })
})

describe('on a phone', () => {
  it('keeps the small shared values in the preferences, and the token in the vault', async () => {
    const phone = playPhone()
    await storageService.setItem('offline.isForcedOffline', false)
    await storageService.setItem('offline.queue', [1])
    await storageService.setItem('jwt', 'secret-token')
    // Stored as the text 'false', which is not empty, so the value survives and wins over the
    // default `true`.
    expect(await storageService.getItem('offline.isForcedOffline', true)).toBe(false)
    expect(await storageService.getItem('jwt')).toBe('secret-token')
    // One call for three writes: the queue went to the key-value store and the token to the vault,
    // as the next two lines confirm.
    expect(phone.callsOf('Preferences.set')).toEqual([{ key: 'offline.isForcedOffline', value: 'false' }])
    expect(await get('offline.queue')).toEqual([1])
    expect(await get('jwt')).toBeUndefined()

    await storageService.clearAllExcept(['offline.queue'])
    expect(await storageService.getItem('jwt')).toBeNull()
    expect(await storageService.getItem('offline.isForcedOffline')).toBeNull()
    expect(await get('offline.queue')).toEqual([1])
  })

  it('takes a preference that is no JSON for absent', async () => {
    const phone = playPhone()
    // Cut off in the middle, so `JSON.parse` throws. The service logs that and goes on as if
    // nothing were stored.
    phone.answer('Preferences.get', () => ({ value: '{"half' }))
    const log = vi.spyOn(console, 'error').mockReturnValue()
    expect(await storageService.getItem('region', 'default')).toBe('default')
    expect(log.mock.lastCall![0]).toContain('Unable to parse item region: ')
  })
})

it('reads all shared values at once', async () => {
  await storageService.setItem('region', 'us')
  const data = await storageService.getUserData()
  // Absent values keep their key with null, so the keys match the whole list, in its order.
  expect(Object.keys(data)).toEqual([...sharedPreferenceKeys])
  expect(Object.values(data).filter((value) => value !== null)).toEqual(['us'])
})
