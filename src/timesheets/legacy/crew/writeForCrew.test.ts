// @vitest-environment node
import { expect, test, vi } from 'vitest'
import { playOlderWorker, samples } from '#/testing/playOlderWorker'

const [SAM, LUCY, PITA] = [12, 15, 16]
const worker = playOlderWorker()

test('a crew’s day that another supervisor has written down is written again only when that is meant', async () => {
  await worker.open({ person: { tenantId: 'ridgeline', userId: SAM } })
  const { writeForCrew } = await import('./writeForCrew')
  const { DialogStore } = await import('#/state/stores/DialogStore')
  const { user: _, ...day } = samples.timesheet()
  const written = () =>
    worker.work.timesheets.where(({ date }) => date === day.submitted_date).map(({ userId }) => userId)
  const write = (draft: string) => writeForCrew(day as never, draft, [LUCY, PITA])
  // Whoever taps again after a lost answer is asked nothing.
  worker.platform.fail({ path: '/timesheets', method: 'POST', noAnswer: 'lost', times: 1 })
  await write('first')
  await DialogStore.confirm(DialogStore.shown!)
  expect(await write('first')).toMatchObject({ success: true })
  expect(written()).toEqual([LUCY, PITA])
  for (const isMeant of [false, true]) {
    const saved = write('second')
    const dialog = await vi.waitUntil(() => DialogStore.shown)
    expect(dialog.settings.rawBody).toMatch(/^2 workers .*Lucy Amari, Pita Faleolo/)
    await DialogStore[isMeant ? 'confirm' : 'cancel'](dialog)
    expect([(await saved).success, written().length]).toEqual([isMeant, isMeant ? 4 : 2])
  }
})
