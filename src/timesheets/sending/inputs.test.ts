// @vitest-environment node
import { DateTime, Settings } from 'luxon'
import { afterEach, expect, it } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()
// Settings is global to luxon, so a zone left here would change how the next test reads its times.
afterEach(() => {
  Settings.defaultZone = 'system'
})

// Whichever zone is named, reading the time in it must show 07:00 with the very offset it was
// written with. The device stands in Perth, at +08:00, so the other three offsets cannot be met by
// naming the device's own zone.
it.each(['+10:00', '+09:30', '+08:00', '-03:00'])(
  'names a zone in which a time with the offset %s is what the clock shows',
  async (offset) => {
    const { toLocalTimeRange } = await import('../record/timeInputs')
    Settings.defaultZone = 'Australia/Perth'
    const startAt = `2024-05-01T07:00:00${offset}`
    const { startAtTz } = toLocalTimeRange({ startAt, endAt: startAt })
    expect(DateTime.fromISO(startAt, { zone: startAtTz! }).toFormat("HH:mm ZZ 'in' z")).toBe(
      `07:00 ${offset} in ${startAtTz}`,
    )
  },
)

// Sydney goes from +11:00 to +10:00 between the two dates. Adding 72 hours to 07:00+11:00 would
// give 06:00+10:00, so the move has to keep the clock time and take a new offset.
it('keeps the clock of a timesheet that moves to a day on which the clocks are set back', async () => {
  Settings.defaultZone = 'Australia/Sydney'
  const app = await worker.open()
  await app.activities()
  const { toActivityTimeInputs } = await import('../record/timeInputs')
  const id = app.createLooseTimesheet('2024-04-05')
  app.moveTimesheetToDate(id, '2024-04-08')
  const [entry] = toActivityTimeInputs(app.readTimesheetOrThrow(id).activities)
  expect(entry!.timeRange).toMatchObject({
    startAt: '2024-04-08T07:00:00+10:00',
    endAt: '2024-04-08T15:00:00+10:00',
  })
})

it('takes a removed docket from the server as well', async () => {
  const app = await worker.open()
  const work = worker.platform.world.of('ridgeline')
  const [docket] = work.digitalDockets.all()
  const yesterday = DateTime.now().minus({ days: 1 }).toISODate()
  const timesheet = worker.arrived().find(({ date }) => date === yesterday)!
  work.timesheets.change(timesheet.id, { digitalDocketId: docket!.id })
  const { data } = await app.graphClient.query({
    query: app.documents.getWorkerDayByDate,
    variables: { date: yesterday },
  })
  const { id, digitalDocket } = data!.workerDay!.timesheets![0]!
  // Without a docket to begin with, the null expected at the end would prove nothing.
  expect(digitalDocket).not.toBeNull()
  app.clearTimesheetDigitalDocket(id)
  expect(await app.updateDailyLogTimesheet(id)).toEqual({ success: true })
  expect(work.timesheets.need(timesheet.id).digitalDocketId).toBeNull()
})
