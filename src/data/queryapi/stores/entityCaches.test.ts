import { autorun } from 'mobx'
import { beforeEach, expect, test, vi } from 'vitest'
import { OfflineStore } from '#/offline/OfflineStore'
import { clearSessionData } from '#/util/sessionEnd'
import { DataStore } from './DataStore'
import { flushPagedStores, PagedStore } from './PagedStore'

const { activities, materialTransactions } = PagedStore
const walk = { id: 1, name: 'Walk', rule: 1 }
const dig = { id: 2, name: 'Dig', rule: 1 }

beforeEach(() => {
  vi.useFakeTimers()
  clearSessionData()
  OfflineStore.setConnection('online')
  return () => vi.useRealTimers()
})

test('a list and a record stay current for five minutes, each to its own side of the limit', () => {
  activities.setData([walk, dig], { page: 0 })
  vi.advanceTimersByTime(299_999)
  expect([activities.hasData({ page: 0 }), activities.hasData({ page: 1 })]).toEqual([true, false])
  vi.advanceTimersByTime(1)
  expect([activities.hasData({ page: 0 }), DataStore.activities.hasCurrentData('1')]).toEqual([false, true])
  vi.advanceTimersByTime(1)
  expect(DataStore.activities.hasCurrentData(1)).toBe(false)
  materialTransactions.setData([], {})
  expect(materialTransactions.hasData({})).toBe(false)
})

test('every list shows a record as it was read last', () => {
  activities.setData([walk, dig], { page: 0 })
  const shown: unknown[] = []
  autorun(() => shown.push(activities.getData({ page: 0 }).map((activity) => activity?.name)))
  DataStore.activities.setData([{ id: 1, name: 'March' } as typeof walk])
  DataStore.activities.updateItem('3', { name: 'Nobody' })
  activities.replaceItem('2', { ...dig, id: 7 })
  DataStore.activities.delete(1)
  expect(shown.at(-1)).toEqual([undefined, 'Dig'])
  expect(shown).toContainEqual(['March', 'Dig'])
  expect(DataStore.activities.get('7')).toEqual({ ...dig, id: 7 })
  expect([DataStore.activities.get(2), DataStore.activities.get(3)]).toEqual([undefined, undefined])
  activities.remove('7')
  expect(activities.getData({ page: 0 })).toEqual([undefined])
})

test('a record of which a list read only a part never stands for the whole', () => {
  const { allocations } = DataStore
  const whole = { id: 1, date: 'old', comments: 'Gate 3' } as never
  const stubs = [
    { id: 1, date: 'new' },
    { id: 2, date: 'new' },
  ] as never
  PagedStore.allocations.setData(stubs, { dates: true }, { isPartial: true })
  expect([allocations.first, allocations.hasCurrentData(1)]).toEqual([undefined, false])
  allocations.setData([whole])
  vi.advanceTimersByTime(200_000)
  PagedStore.allocations.setData(stubs, { dates: true }, { isPartial: true })
  expect(allocations.get(1)).toEqual({ id: 1, date: 'new', comments: 'Gate 3' })
  expect([allocations.hasCurrentData(1), allocations.hasCurrentData(2)]).toEqual([true, false])
  vi.advanceTimersByTime(200_000)
  expect(allocations.hasCurrentData(1)).toBe(false)
})

test('without a connection a write leaves what is held, and a logout leaves nothing', () => {
  const fill = () => {
    activities.setData([walk], {})
    PagedStore.autocomplete.setData('task', [{ label: 'Dig', value: 5 } as never], {})
  }
  fill()
  OfflineStore.setConnection('offline')
  flushPagedStores()
  expect(activities.getData({})).toEqual([walk])
  clearSessionData()
  expect([activities.getData({}), DataStore.activities.size]).toEqual([[], 0])
  OfflineStore.setConnection('online')
  fill()
  expect(PagedStore.autocomplete.getItem('task', '5')?.label).toBe('Dig')
  flushPagedStores()
  expect([activities.hasData({}), PagedStore.autocomplete.hasData('task', {})]).toEqual([false, false])
})
