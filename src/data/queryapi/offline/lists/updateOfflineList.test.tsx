import { beforeEach, expect, it, vi } from 'vitest'
import { clearSessionData } from '#/util/sessionEnd'
import { storageService } from '#/offline/storageService'
import type { OfflineRecords } from './offlineLists'
import { getOfflineList, updateOfflineList } from './updateOfflineList'

beforeEach(() => storageService.clearAll())

const crew = (id: number) => ({ id, my_team: [] })

it.each([
  ['of an earlier version', [{ id: 1 }, { id: 2, my_team: null }], [crew(1), crew(2)]],
  ['with scraps in it', [null, 'text', 5, {}, crew(3)], [crew(3)]],
  ['that is none', { 1: crew(1) }, null],
])('makes the best of a list %s', async (_, stored, usable) => {
  await storageService.setOfflineData('allocationsMyTeam', stored)
  expect(await getOfflineList('allocationsMyTeam')).toEqual(usable)
})

it('makes one change after the other, and writes only what is new', async () => {
  const add = (id: number) =>
    updateOfflineList('activities', (rows) => [...rows, { id } as OfflineRecords['activities']])
  await Promise.all([add(1), add(2), add(3)])
  expect(await getOfflineList('activities')).toEqual([{ id: 1 }, { id: 2 }, { id: 3 }])
  const write = vi.spyOn(storageService, 'changeItem')
  await updateOfflineList('activities', (rows) => rows.filter(({ id }) => id < 9))
  expect(write).not.toHaveBeenCalled()
  await updateOfflineList('allowances', (rows) => rows)
  expect(await getOfflineList('allowances')).toEqual([])
})

it('loses nothing that another tab writes in the same moment', async () => {
  vi.resetModules()
  const other = await import('./updateOfflineList')
  const row = (id: number) => ({ id }) as OfflineRecords['activities']
  await Promise.all(
    [1, 2, 3, 4].map((id) =>
      (id % 2 ? other.updateOfflineList : updateOfflineList)('activities', (rows) => [...rows, row(id)]),
    ),
  )
  const ids = (await getOfflineList('activities'))!.map(({ id }) => id)
  expect(ids.toSorted()).toEqual([1, 2, 3, 4])
})

it('writes nothing for a user who has gone meanwhile', async () => {
  const change = updateOfflineList('materials', () => [{ id: 1 } as OfflineRecords['materials']])
  clearSessionData()
  await change
  expect(await getOfflineList('materials')).toBeNull()
})
