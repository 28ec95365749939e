import { get, set, update } from 'idb-keyval'
import { afterEach, expect, test, vi } from 'vitest'
import { LEFT_WRITES, pageStore } from './pageStore'

const hours = (page: typeof pageStore) => page('keyval-store', 'keyval')

const fire = (type: 'pagehide' | 'pageshow') =>
  window.dispatchEvent(new PageTransitionEvent(type, { persisted: true }))

/** Another page of the app, with a memory of its own. */
async function openPage() {
  vi.resetModules()
  return (await import('./pageStore')).pageStore
}

afterEach(() => fire('pageshow'))

test('what a page was writing when it was left is there at the next start, and newer work stays', async () => {
  await set('monday', 6, hours(pageStore))
  const writes = [set('monday', 8, hours(pageStore)), update<number>('tuesday', () => 7, hours(pageStore))]
  await Promise.resolve()
  fire('pagehide')
  writes.push(set('wednesday', 5, hours(pageStore)))
  expect(localStorage.getItem(LEFT_WRITES)).toContain('wednesday')

  const next = await openPage()
  const there = () => Promise.all(['monday', 'wednesday'].map((day) => get(day, hours(next))))
  expect(await there()).toEqual([8, 5])
  await set('monday', 9, hours(next))
  fire('pageshow')
  await Promise.all(writes)
  expect(await there()).toEqual([9, 5])
})

test('a page that comes back goes on with what it was reading and writing', async () => {
  await set('monday', 8, hours(pageStore))
  const read = get('monday', hours(pageStore))
  await Promise.resolve()
  fire('pagehide')
  const written = update<number>('monday', (before) => before! + 1, hours(pageStore))
  fire('pageshow')
  expect([8, 9]).toContain(await read)
  await written
  expect(await get('monday', hours(pageStore))).toBe(9)
})
