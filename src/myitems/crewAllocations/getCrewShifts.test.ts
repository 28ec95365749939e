// @vitest-environment node
import { DateTime } from 'luxon'
import { expect, test } from 'vitest'
import { playOlderWorker } from '#/testing/playOlderWorker'

const worker = playOlderWorker()
const today = DateTime.now().toISODate()

test('without a connection the crew of a day are those who work beside one, not oneself', async () => {
  const app = await worker.open()
  const { getCrewShifts } = await import('./getCrewShifts')
  const shift = await app.runningShift()
  await app.refreshLists()
  app.goOffline()
  const crew = (await getCrewShifts({ date: today }))!
  expect(crew.length).toBeGreaterThan(0)
  expect(crew.map(({ user }) => user!.id)).not.toContain(shift.user!.id)
  for (const { id, order, date } of crew) {
    const { shiftId } = worker.work.allocations.need(id)
    const { orderId } = worker.work.orderRoles.need(worker.work.shifts.need(shiftId).orderRoleId)
    expect([order.id, date.slice(0, 10)]).toEqual([orderId, today])
  }

  const [one] = crew
  const ofOne = await getCrewShifts({ date: today, userId: String(one!.user!.id) })
  expect(new Set(ofOne!.map(({ user }) => user!.id))).toEqual(new Set([one!.user!.id]))
  expect(await getCrewShifts({ date: '2001-01-01' })).toEqual([])
})
