// @vitest-environment node
import { clear } from 'idb-keyval'
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { startPlatform, type RunningPlatform } from '../../../../local-platform'
import { openApp, type RunningApp } from '#/testing/appOnPlatform'
import type { GetActivitiesQueryVariables } from '../documents'

let platform: RunningPlatform
let app: RunningApp
beforeAll(async () => {
  platform = await startPlatform({ port: 0, builtAppFolder: false })
})
afterAll(() => platform.close())
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  platform.reset()
  await clear()
  await open()
})
afterEach(() => {
  app.close()
  vi.useRealTimers()
})

async function open(isOnline = true) {
  app = await openApp(platform, isOnline)
  await app.signIn()
}
/** On both clocks of the device. */
function passSixMinutes() {
  const counter = performance.now.bind(performance)
  vi.spyOn(performance, 'now').mockImplementation(() => counter() + 6 * 60_000)
  vi.setSystemTime(Date.now() + 6 * 60_000)
}
const work = () => platform.world.of('ridgeline')

async function activities(variables: GetActivitiesQueryVariables = {}) {
  const { data } = await app.graphClient.query({
    query: app.documents.getActivities,
    variables,
    fetchPolicy: 'no-cache',
  })
  return data!.activities!
}
const names = async (variables?: GetActivitiesQueryVariables) =>
  (await activities(variables)).edges.map(({ node }) => node.name)

async function found(list: 'sites' | 'assets', search: string) {
  const { getSites, getAssets } = app.documents
  const fetchPolicy = 'no-cache'
  if (list === 'assets') {
    const { data } = await app.graphClient.query({ query: getAssets, variables: { search }, fetchPolicy })
    return data!.assets!.edges.map(({ node }) => node.name)
  }
  const { data } = await app.graphClient.query({
    query: getSites,
    variables: { input: { search } },
    fetchPolicy,
  })
  return data!.sites!.edges.map(({ node }) => node.project?.name)
}

it('pages and searches the lists of the device without a connection, also after a restart', async () => {
  const all = await names()
  const [site] = work().sites.all()
  const project = work().projects.need(site!.projectId)
  const client = work().clients.need(site!.clientId)
  await found('sites', '')
  await app.saveCache()
  app.close()
  await open(false)

  const first = await activities({ first: 3 })
  const second = await activities({ first: 3, after: first.pageInfo.endCursor })
  expect([...first.edges, ...second.edges].map(({ node }) => node.name)).toEqual(all.slice(0, 6))
  expect(second.pageInfo.hasNextPage).toBe(true)
  expect(await names({ search: all[2]!.slice(1).toUpperCase() })).toContain(all[2])
  // One word of the client, one of the project
  const words = `${client.name.split(' ')[0]} ${project.name!.split(' ').at(-1)}`
  expect(await found('sites', words)).toContain(project.name)
})

it('takes in what has changed at the server, once the list is older than five minutes', async () => {
  const [gone, renamed] = work().activities.all()
  const before = await names()
  work().activities.change(renamed!.id, { name: 'Aligning kerbs' })
  work().activities.remove(gone!.id)
  expect(await names()).toEqual(before)

  passSixMinutes()
  const after = await names()
  expect(after).toContain('Aligning kerbs')
  expect(after).toHaveLength(before.length - 1)
  const [, sync] = platform.arrived('activityChanges')
  expect(JSON.stringify(sync!.body)).toContain('modifiedAfter')
})

it('brings with the first day what can be chosen to begin its shifts, however soon the connection goes then', async () => {
  platform.fail({ operation: 'activityChanges', delay: 500 })
  const variables = { date: work().now().toISODate()! }
  await app.graphClient.query({ query: app.documents.getWorkerDayByDate, variables })
  app.OfflineStore.setConnection('offline')
  expect(await names()).toHaveLength(work().activities.all().length)
})

it('answers from the stored list when the server has none to give', async () => {
  const before = await names()
  passSixMinutes()
  vi.spyOn(console, 'error').mockReturnValue()
  platform.fail({ operation: 'activityChanges', status: 500 })
  expect(await names()).toEqual(before)
})
