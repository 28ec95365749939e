// @vitest-environment node
import { get, set } from 'idb-keyval'
import { expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()

it('writes the reference lists apart, and only when they have changed', async () => {
  const app = await worker.open()
  await app.fetchDay()
  const [site] = worker.platform.world.of('ridgeline').sites.all().slice(-1)
  const askForSites = () =>
    app.graphClient.query({
      query: app.documents.getSites,
      variables: { first: 1 },
      fetchPolicy: 'network-only',
    })
  const saved = async () => {
    const { storageService } = await import('#/offline/storageService')
    const write = vi.spyOn(storageService, 'setItem')
    await app.saveCache()
    const keys = write.mock.calls.map(([key]) => key)
    write.mockRestore()
    return keys.includes('graph_cache_lists')
  }
  await askForSites()
  expect(await saved()).toBe(true)
  expect(await saved()).toBe(false)
  app.goOffline()
  expect(await saved()).toBe(false)
  const holdsSite = async (key: string) => String(await get(key)).includes(`"location":"${site!.location}"`)
  expect([await holdsSite('graph_cache_lists'), await holdsSite('graph_cache')]).toEqual([true, false])

  app.goOnline()
  worker.pass(1)
  worker.platform.world.of('ridgeline').sites.change(site!.id, { location: 'Behind the old mill' })
  await askForSites()
  expect(await saved()).toBe(true)
  expect(await get('graph_cache_lists')).toContain('Behind the old mill')
}, 20_000)

it('does not grow with each timesheet that was ever opened', async () => {
  const app = await worker.open()
  await app.fetchDay()
  const ids = Array.from({ length: 30 }, () => app.createLooseTimesheet('2027-01-01'))
  await app.saveCache()
  const saved = String(await get('graph_cache'))
  expect(ids.filter((id) => saved.includes(`Timesheet:${id}`))).toEqual(ids.slice(-20))
}, 20_000)

it('starts and sends the hours also when the saved cache can not be read', async () => {
  const first = await worker.open()
  await first.fetchDay()
  const [activity] = await first.activities()
  const allocationId = first.day().trackingAllocations![0]!.id
  const before = worker.arrived().length
  first.goOffline()
  await first.checkInTrackingAllocation({ allocationId, activity: activity! })
  first.close()
  for (const key of ['graph_cache', 'graph_cache_recent']) await set(key, '{"half')
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  await app.settled()
  expect(worker.arrived()).toHaveLength(before + 1)
}, 20_000)

it('remembers the last activities of each tenant apart', async () => {
  await worker.open()
  const [recent, kept] = await Promise.all([
    import('#/data/dashboard/recentActivityIds'),
    import('#/timesheets/creation/defaultActivity'),
  ])
  await kept.loadRecentActivityIds('ridgeline')
  recent.setRecentActivityIds(['Formwork'])
  await kept.saveRecentActivityIds('ridgeline')
  await kept.loadRecentActivityIds('harbour')
  expect(recent.getRecentActivityIds()).toEqual([])
  await kept.loadRecentActivityIds('ridgeline')
  expect(recent.getRecentActivityIds()).toEqual(['Formwork'])
}, 20_000)
