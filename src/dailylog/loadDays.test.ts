// @vitest-environment node
import { DateTime } from 'luxon'
import { expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

// Nothing is drawn here.
vi.mock(import('#/util/turns'), async (original) => ({
  ...(await original()),
  nextTurn: async () => undefined,
}))

const worker = playWorker()

it('asks for days that come into the list, whatever the device has kept of them', async () => {
  const app = await worker.open()
  const { loadDailyLogRange } = await import('./loadDays')
  const { getDailyLogFeeds } = app.documents
  const day = (days: number) => DateTime.now().plus({ days }).toISODate()
  // This range ends at day -2 and the next one begins at day -1, so the load in between brings
  // nothing of day -5, and only the last load can change its count.
  const lastWeek = { startAt: day(-9), endAt: day(-2) }
  const date = day(-5)
  const listed = () =>
    app.graphClient
      .readQuery({ query: getDailyLogFeeds })!
      .dailyLogs!.find((log) => log.date === date)!
      .feed!.filter(({ __typename: type }) => type === 'Timesheet').length
  await loadDailyLogRange(lastWeek)
  const before = listed()

  worker.pass(1)
  await loadDailyLogRange({ startAt: day(-1), endAt: day(1) })
  const { timesheets } = worker.platform.world.of('ridgeline')
  const { id: _, ...written } = timesheets.find(({ userId }) => userId === 11)!
  timesheets.add({ ...written, date, allocationId: null })
  await loadDailyLogRange(lastWeek)
  // loadDailyLogRange passes over a day that is known and not outdated. The added timesheet can be
  // listed only when day -5 was asked for a second time, so one more is the proof.
  expect(listed()).toBe(before + 1)
})
