// @vitest-environment node
import { DateTime, Settings } from 'luxon'
import { afterEach, expect, it } from 'vitest'
import { openApp } from '#/testing/appOnPlatform'
import type { SupervisorTrackingAllocationFragment } from '#/data/dashboard/documents'
import { startPlatform } from '../../local-platform'

const sam = { tenantId: 'ridgeline', userId: 12 }
const endings: (() => unknown)[] = []
afterEach(async () => {
  // One test moves luxon's zone to Perth; the setting is global and would reach the tests after
  // it.
  Settings.defaultZone = 'system'
  // splice(0) empties the list as it hands the closers over, so none runs twice. They are awaited
  // in order: the app closes before the platform it talks to.
  for (const end of endings.splice(0)) await end()
})

/** A supervisor at work; the helpers belong to the same run of the app. */
async function open() {
  const platform = await startPlatform({ port: 0, builtAppFolder: false })
  const app = await openApp(platform, true, sam)
  // Registered before signing in, so both are closed even if a later step throws.
  endings.push(
    () => app.close(),
    () => platform.close(),
  )
  await app.signIn()
  const [identifier, timesheets, shifts, local] = await Promise.all([
    import('./siteDiaryIdentifier'),
    import('./linkedTimesheets'),
    import('./scheduledShifts'),
    import('./localSiteDiaryTimesheet'),
  ])
  const { readSupervisedTimesheet: readSupervised } = await import('#/timesheets/record/timesheet')
  return {
    readSupervised,
    ...app,
    ...identifier,
    ...timesheets,
    ...shifts,
    ...local,
    work: platform.world.of('ridgeline'),
  }
}

it('names a diary, asks for it, and writes the missing timesheets of its crew on the device', async () => {
  const app = await open()
  const order = app.work.orders.all()[1]!
  const today = app.work.today()
  const text = app.formatSiteDiaryIdentifierFromOrderDbId(order.id, today)
  const identifier = app.parseSiteDiaryIdentifier(text)
  expect(identifier.date).toBe(today)
  expect(app.formatSiteDiaryIdentifier(identifier.orderId, today)).toBe(text)

  // network-only asks the server even if the cache has an answer, and stores what comes back
  // before the local timesheets are made below.
  await app.graphClient.query({ query: app.documents.getActivities, fetchPolicy: 'network-only' })
  const variables = app.getSiteDiaryQueryVariables(identifier)
  const { data } = await app.graphClient.query({ query: app.documents.getSupervisorSiteDiary, variables })
  // Allocations without a worker are left out, as the expectations below read the worker's fields.
  // One with an asset is preferred, to cover asset times too.
  const crew = data!.supervisorTrackingAllocations!.trackingAllocations!.filter(({ worker }) => worker)
  const scheduled = crew.find(({ asset }) => asset) ?? crew[0]!

  const made = app.createLocalTimesheetFromAllocation({
    trackingAllocationId: scheduled.id,
    orderId: order.id,
  })
  // readQuery looks only in the cache and sends nothing, so finding the timesheet shows that it
  // was written on the device.
  const read = app.graphClient.readQuery({
    query: app.documents.getSupervisorTimesheetById,
    variables: { id: made.id },
  })!.supervisorTimesheet!
  expect(read).toMatchObject({
    date: today,
    startAt: scheduled.shift!.startAt,
    endAt: scheduled.shift!.endAt,
    worker: { workerId: scheduled.worker!.workerId },
    workerRole: { name: scheduled.shift!.workerRole!.name },
    statusV2: 'PENDING_SUBMISSION',
    payableHours: 8.5,
  })
  expect(read.assetTimes).toHaveLength(scheduled.asset ? 1 : 0)
  // It is still to be submitted, but made by this supervisor, and so doesn't block the diary.
  expect(app.isTimesheetIncomplete(read)).toBe(false)
  // With no timesheets the range comes from the planned shift.
  expect(app.getTimesheetsTimeRange([], [scheduled])).toEqual([
    scheduled.shift!.startAt,
    scheduled.shift!.endAt,
  ])

  const [role] = app.work.roles.all()
  const { __typename: _, ...worker } = scheduled.worker!
  const chosen = { worker, date: today, workerRole: { id: 'role', workerRoleId: role!.id, name: role!.name } }
  const loose = app.createLocalSiteDiaryTimesheet(chosen)
  expect(loose).toMatchObject({ worker: { fullName: worker.fullName }, activities: [], date: today })
  // Whoever left it goes on with it.
  expect(app.createLocalSiteDiaryTimesheet(chosen).id).toBe(loose.id)
})

// A leap day and a turn of the year: the day before 1 March 2024 is 29 February, not 28.
it.each([
  ['2024-03-01', '2024-02-29'],
  ['2025-01-01', '2024-12-31'],
])('counts the progress of %s up to %s', async (date, oneDayBefore) => {
  const { getSiteDiaryQueryVariables } = await import('./siteDiaryIdentifier')
  expect(getSiteDiaryQueryVariables({ orderId: 'x', date })).toMatchObject({ oneDayBefore })
})

it('knows which timesheets a supervisor must wait for', async () => {
  const app = await open()
  // Builds just the fields needed here. All belong to worker 7, and without `by` the creator is
  // unknown.
  const timesheet = (id: string, statusV2: 'STARTED' | 'PENDING_SUBMISSION' | 'SUBMITTED', by?: number) =>
    ({ id, statusV2, createdBy: by ? { userId: by } : null, worker: { workerId: 7 } }) as never
  const timesheets = [
    timesheet('runs', 'STARTED', sam.userId),
    timesheet('mine', 'PENDING_SUBMISSION', sam.userId),
    timesheet('theirs', 'PENDING_SUBMISSION', 7),
    timesheet('whose', 'PENDING_SUBMISSION'),
    timesheet('done', 'SUBMITTED', 7),
  ]
  // A running timesheet is waited for even if it is the supervisor's own; one pending submission
  // only if someone else, or nobody known, made it; a submitted one not at all.
  expect(app.getIncompleteTimesheetIds(timesheets)).toEqual(['runs', 'theirs', 'whose'])
  // The three incomplete timesheets are all of worker 7, so they count as one worker.
  expect(app.countWorkersWithIncompleteTimesheets(timesheets)).toBe(1)
})

it('keeps the hours of a site in another time zone', async () => {
  const app = await open()
  // The device now runs on another clock than the site, so a start read without the site's zone
  // would land at the wrong instant.
  Settings.defaultZone = 'Australia/Perth'
  const order = app.work.orders.all()[1]!
  const text = app.formatSiteDiaryIdentifierFromOrderDbId(order.id, app.work.today())
  const variables = app.getSiteDiaryQueryVariables(app.parseSiteDiaryIdentifier(text))
  const { data } = await app.graphClient.query({ query: app.documents.getSupervisorSiteDiary, variables })
  const [scheduled] = data!.supervisorTrackingAllocations!.trackingAllocations!
  const { shiftId } = app.work.allocations.need(scheduled!.trackingAllocationId)
  const start = DateTime.fromISO(app.work.shifts.need(shiftId).startAt).toMillis()

  const made = app.createLocalTimesheetFromAllocation({ trackingAllocationId: scheduled!.id })
  const [shift] = app.groupAllocationsIntoShifts(null, [scheduled!])
  const entries = [made.activities![0]!, shift!.activities[0]!]
  // Compared as instants, since the same moment can be written with different offsets.
  expect(entries.map(({ startAt }) => DateTime.fromISO(startAt!).toMillis())).toEqual([start, start])

  // Whoever has helped out there has worked by the same clock.
  const { setTimesheetActivities } = await import('#/timesheets/record/edits')
  const { toSiteDiaryTimesheetInput } = await import('#/timesheets/sending/inputs')
  const { siteZone } = await import('./siteZone')
  const { worker, shift: planned } = scheduled!
  const none = { trackingAllocations: [], linkedTimesheets: [] }
  // The zone of the site from both sources: a scheduled allocation, or the second argument when
  // there are no allocations.
  const zones = [
    siteZone({ ...none, trackingAllocations: [scheduled!] }, []),
    siteZone(none, [{ timezone: app.work.timeZone }]),
  ]
  for (const zone of zones) {
    const helper = app.createLocalSiteDiaryTimesheet({
      worker: worker!,
      date: app.work.today(),
      workerRole: { ...planned!.workerRole!, workerRoleId: zones.indexOf(zone) },
      zone,
    })
    const { activity: _, ...typed } = shift!.activities[0]!
    const [activity] = (await app.graphClient.query({ query: app.documents.getActivities })).data!.activities!
      .edges
    const read = { startAt: planned!.startAt, endAt: planned!.endAt }
    // Order matters: the shift's times override those in `typed`, and the id and activity come
    // last.
    setTimesheetActivities(helper.id, [], {
      ...typed,
      ...read,
      id: 'typed',
      activity: activity!.node,
    } as never)
    const written = toSiteDiaryTimesheetInput(app.readSupervised(helper.id)!, null)
    // What would be sent must name the same instant as the server's shift, whichever zone source
    // was used.
    expect(Date.parse(written.activityTimes![0]!.timeRange!.startAt)).toBe(start)
  }
})

it('puts workers with the same times together', async () => {
  const { groupAllocationsIntoShifts } = await open()
  const allocation = (fullName: string, start: string, end: string) =>
    ({
      worker: { fullName },
      shift: { startAt: `2024-05-01T${start}:00`, endAt: `2024-05-01T${end}:00` },
    }) as SupervisorTrackingAllocationFragment
  const shifts = groupAllocationsIntoShifts(null, [
    allocation('Wes', '09:00', '15:00'),
    allocation('tessa', '07:00', '15:00'),
    allocation('Ann', '07:00', '15:00'),
    allocation('Bo', '07:00', '16:00'),
  ])
  const names = shifts.map((shift) => shift.allocations.map(({ worker }) => worker!.fullName))
  // Both start and end must match: Bo starts at 07:00 like Ann and tessa but ends an hour later,
  // so he stands alone. Groups go by start, then end; names within a group are sorted.
  expect(names).toEqual([['Ann', 'tessa'], ['Bo'], ['Wes']])
  expect(shifts[0]!.activities).toMatchObject([
    { startAt: expect.stringContaining('T07:00'), endAt: expect.stringContaining('T15:00') },
  ])
})
