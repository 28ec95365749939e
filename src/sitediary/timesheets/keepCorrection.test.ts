// @vitest-environment node
import { expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'
import { addTimesheet, changeTimesheet } from '../../../local-platform/world/timesheets'

/**
 * User ids in the local platform: Mia writes the hours, Sam corrects them as supervisor.
 */
const [MIA, SAM] = [11, 12]
const worker = playWorker()
/**
 * Asked for anew at each use, so a test reads the present state of the world.
 */
const work = () => worker.platform.world.of('ridgeline')

/** Mia’s hours of today, which Sam has read in his diary. */
async function openAsSam() {
  const allocation = work().allocations.find(
    ({ userId, shiftId }) => userId === MIA && work().shifts.need(shiftId).startAt.startsWith(work().today()),
  )!
  // Today at that time with the offset of the world's clock: where that is +02:00, '07:00' ends in
  // `T07:00:00+02:00`.
  const at = (clock: string) => `${work().today()}T${clock}:00${work().now().toFormat('ZZ')}`
  const activityId = work().activities.all()[0]!.id
  const { id } = addTimesheet(work(), work().needUser(MIA), {
    userId: MIA,
    date: work().today(),
    allocationId: allocation.id,
    entries: [{ activityId, startAt: at('07:00'), endAt: at('15:00'), minutes: null }],
  })
  work().timesheets.change(id, { completedAt: work().stamp() })
  await worker.open({ userId: SAM })
  // Imported here and not at the top of the file, so that these modules are first asked for after
  // the worker has been opened as Sam.
  const { formatSiteDiaryIdentifierFromOrderDbId, parseSiteDiaryIdentifier } =
    await import('../siteDiaryIdentifier')
  const { orderId } = work().timesheets.need(id)
  const diary = parseSiteDiaryIdentifier(formatSiteDiaryIdentifierFromOrderDbId(orderId!, work().today()))
  const { readSiteDiary } = await import('../readSiteDiary')
  const { supervisorTimesheets } = await readSiteDiary(diary)
  const timesheet = supervisorTimesheets!.timesheets!.find(({ timesheetId }) => timesheetId === id)!
  // Only the end can be chosen; activity and start stay as Mia wrote them, so a correction differs
  // in one time.
  const activityTimes = (end: string) => [
    {
      activityId: timesheet.activities![0]!.activity!.id,
      timeRange: { startAt: at('07:00'), endAt: at(end) },
    },
  ]
  return { diary, timesheet, activityTimes, atServer: () => work().timesheets.need(id) }
}

it('a correction stays, with what the worker has saved in the same moment', async () => {
  // Taken before the stub is set: inside it the bare name would otherwise lead back to the stub,
  // which would call itself without end.
  const { setTimeout } = globalThis
  // `keepCorrection` waits from 4000 up to just under 8000 ms, so a wait of 6000 becomes 50 here.
  // Delays outside that range keep their length.
  vi.stubGlobal('setTimeout', (run: () => void, ms = 0) => setTimeout(run, ms >= 4000 && ms < 8000 ? 50 : ms))
  const { diary, timesheet, activityTimes, atServer } = await openAsSam()
  const { toContent } = await import('#/timesheets/record/fields')
  const { toEditTimesheetInput } = await import('#/timesheets/sending/inputs')
  const { keepCorrection } = await import('./keepCorrection')
  // Made from the timesheet as Sam read it, with the end moved from 15:00 to 13:00.
  const sent = { ...toEditTimesheetInput(timesheet), activityTimes: activityTimes('13:00') }
  // Mia saves after Sam has read, and her version still ends at 15:00. The correction itself is
  // not sent before, so the server stands as if her save had replaced it.
  changeTimesheet(work(), work().needUser(MIA), atServer().id, { comments: 'Crane is late' })
  await keepCorrection(diary, toContent(timesheet), sent)
  const joined = { comments: 'Crane is late', modifiedBy: SAM }
  expect(atServer()).toMatchObject(joined)
  // Compared as instants, because the same moment can be written with different offsets.
  expect(Date.parse(atServer().entries[0]!.endAt!)).toBe(Date.parse(sent.activityTimes[0]!.timeRange.endAt))

  // What the worker writes later, with the correction in it, is left as it is.
  changeTimesheet(work(), work().needUser(MIA), atServer().id, { comments: 'Crane is here' })
  // Her timesheet already ends at 13:00, so nothing of the correction is left out and no second
  // save may follow; `modifiedBy` would show Sam if one did.
  await keepCorrection(diary, toContent(timesheet), sent)
  expect(atServer()).toMatchObject({ comments: 'Crane is here', modifiedBy: MIA })
})
