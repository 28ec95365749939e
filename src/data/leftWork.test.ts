/*
 * Checks that work set aside for an absent owner comes back without loss when something else
 * writes to storage at the same time. Both tests seed `offline.leftWork`, let a competing write
 * happen, and then call `takeWorkUp`.
 */
import { set } from 'idb-keyval'
import { expect, test, vi } from 'vitest'
import { takeWorkUp } from './leftWork'
import type { OfflineRecords } from './queryapi/offline/lists/offlineLists'
import { getOfflineList, updateOfflineList } from './queryapi/offline/lists/updateOfflineList'
import { storageService } from '#/offline/storageService'

test('what has waited for its owner stays when a refresh is writing the same list', async () => {
  const [unsent, fetched] = [1, 2].map((id) => ({ id }) as OfflineRecords['timesheets'])
  await storageService.setItem('offline.leftWork', {
    'ridgeline/11': { 'offline.data.new.timesheets': [unsent] },
  })
  const write = storageService.setItem.bind(storageService)
  // Only the first write, that of the refresh, is held for 50 ms. Taking the work up has to wait
  // its turn, or the late write would drop record 1.
  vi.spyOn(storageService, 'setItem').mockImplementationOnce(async (key, value) => {
    await new Promise((resolve) => setTimeout(resolve, 50))
    await write(key, value)
  })
  const refreshed = updateOfflineList('timesheets', (rows) => [...rows, fetched!])
  await takeWorkUp('ridgeline/11')
  await refreshed
  expect((await getOfflineList('timesheets'))!.map(({ id }) => id)).toEqual([1, 2])
})

test('who is back leaves what another tab has set aside meanwhile', async () => {
  const work = { forms_multisave: { '7': { savedId: '7', item: {} } } }
  await storageService.setItem('offline.leftWork', { 'ridgeline/11': work })
  storageService.readAhead()
  await new Promise((resolve) => setTimeout(resolve))
  // Written past `storageService`, as another tab would, so what was read ahead is out of date by
  // now.
  await set('offline.leftWork', { 'ridgeline/11': work, 'ridgeline/13': work })
  await takeWorkUp('ridgeline/11')
  expect(await storageService.getItem('forms_multisave')).toEqual(work.forms_multisave)
  expect(await storageService.getItem('offline.leftWork')).toEqual({ 'ridgeline/13': work })
})
