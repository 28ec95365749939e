// @vitest-environment node
import { expect, it } from 'vitest'
import { contextOf } from '#/offline/queue/running'
import type { Failure } from '../../../../local-platform/failures'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()

/** Whether something is done before anybody would look up from it. */
const isSoon = (work: Promise<unknown>) =>
  Promise.race([work.then(() => true), new Promise((resolve) => setTimeout(resolve, 4000, false))])

it.each<[string, Failure, tries: number]>([
  ['gets no answer meanwhile', { noAnswer: 'unsent', delay: 700 }, 0],
  ['has got no answer', { noAnswer: 'unsent' }, 1],
  ['is told as failed for it', { noAnswer: 'unsent' }, 3],
])('holds nobody up behind a change that %s', async (_what, failure, tries) => {
  const app = await worker.open()
  await app.fetchDay()
  await app.activities()
  const id = app.createLooseTimesheet(worker.platform.world.of('ridgeline').today())
  app.setTimesheetSite(id, await app.site())
  app.setTimesheetWorkerRole(id, await app.role())
  await app.saveDailyLogTimesheet(id)
  const comment = (text: string) => {
    app.setTimesheetComments(id, text)
    return app.updateDailyLogTimesheet(id)
  }
  worker.platform.fail({ operation: 'updateDailyLogTimesheet', ...failure })
  const first = comment('Gate 4')
  await expect.poll(() => worker.platform.arrived('updateDailyLogTimesheet')).toHaveLength(1)
  if (tries > 0) await first
  for (let tried = 1; tried < tries; tried++) {
    app.goOffline()
    app.goOnline()
    await expect.poll(() => contextOf(app.changes()[0]!).unanswered).toBe(tried + 1)
  }
  expect(await isSoon(comment('Gate 5'))).toBe(true)
  worker.platform.recover()
  app.goOffline()
  app.goOnline()
  await app.settled()
  expect(worker.arrived().map(({ comments }) => comments)).toContain('Gate 5')
})

it.each([0, 700])('nor behind the confirmation of its shift, unanswered after %i ms', async (delay) => {
  const app = await worker.open()
  await app.fetchDay()
  const [activity] = await app.activities()
  const { id } = app.day().trackingAllocations!.find(({ status }) => status?.name === 'pending')!
  const operation = 'confirmDailyLogTrackingAllocation'
  worker.platform.fail({ operation, noAnswer: 'unsent', delay })
  const confirmed = app.confirmTrackingAllocation(`TrackingAllocation:${id}`)
  await expect.poll(() => worker.platform.arrived(operation)).toHaveLength(1)
  if (!delay) await confirmed
  expect(await isSoon(app.checkInTrackingAllocation({ allocationId: id, activity: activity! }))).toBe(true)
})
