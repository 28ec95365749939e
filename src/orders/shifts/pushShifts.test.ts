// @vitest-environment node
import { DateTime } from 'luxon'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pushShifts as pushElsewhere } from '../../../local-platform/world/shifts'
import type { Shift } from '../../../local-platform/world/types'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()
const SAM = 12

/**
 * These helpers are functions, so each call reads the platform's data as it is at that moment,
 * also after a push.
 */
const work = () => worker.platform.world.of('ridgeline')
const order = () => work().orders.all()[0]!
/**
 * A shift knows its order only through its role, so the way goes from the shift to the order role
 * to the order.
 */
const shifts = () =>
  work().shifts.where(({ orderRoleId }) => work().orderRoles.need(orderRoleId).orderId === order().id)
/**
 * `setZone` keeps the offset written in the text. Without it Luxon would convert to the zone of
 * the machine, and the result would be written with another offset.
 */
const oneDayLater = (shift: Shift) => {
  const later = (time: string) => DateTime.fromISO(time, { setZone: true }).plus({ days: 1 }).toISO()!
  return { ...shift, startAt: later(shift.startAt), endAt: later(shift.endAt) }
}
/**
 * A snapshot of ids and starts: equal before and after means that nothing was added or moved.
 */
const days = () =>
  work()
    .shifts.all()
    .map(({ id, startAt }) => `${id} ${startAt}`)
const shiftToday = () => shifts().find(({ startAt }) => startAt.startsWith(work().today()))!

/** Opens the order's shifts, and gives the button. */
async function open() {
  const { pushShifts } = await import('./pushShifts')
  const { readAnew } = await import('#/data/dashboard/readAnew')
  const { getOrderShifts } = await import('#/data/dashboard/documents')
  const plan = await readAnew(getOrderShifts, { orderDbId: order().id })
  // The plan is fixed when it is opened, so a test can change the platform's data between opening
  // and tapping.
  return () => pushShifts({ id: plan.order!.id, dbId: order().id, shown: plan.shifts! })
}

/**
 * The platform and the app's setting must change together, or one would count on keys that the
 * other doesn't handle.
 */
const serversTakeKeys = (takesWriteKeys: boolean) => {
  worker.platform.takesWriteKeys = takesWriteKeys
  vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', takesWriteKeys ? 'yes' : 'no')
}

beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue())
afterEach(() => {
  vi.unstubAllEnvs()
  worker.platform.takesWriteKeys = true
})

test('a push that somebody else has made already is shown, not made once more', async () => {
  await worker.open({ userId: SAM })
  const tap = await open()
  // The other push comes after the plan was read and before the tap, so the shown plan is out of
  // date and nothing may be sent.
  pushElsewhere(work(), work().needUser(SAM), order().id, work().today())
  const pushed = days()
  expect(await tap()).toBe('changed')
  expect(days()).toEqual(pushed)
  // They have seen it, and want another day.
  expect(await (await open())()).toBe('done')
  expect(days()).not.toEqual(pushed)
})

test('who pushes at the same moment as somebody else is told', async () => {
  await worker.open({ userId: SAM })
  const tap = await open()
  // The delay holds the push open long enough for another one to get in between.
  worker.platform.fail({ operation: 'pushOrderShifts', delay: 300 })
  const outcome = tap()
  // Only once the request has arrived is the check of the shown plan behind it. An earlier push by
  // somebody else would give "changed" instead of "crossed".
  await vi.waitFor(() => expect(worker.platform.arrived('pushOrderShifts')).toHaveLength(1))
  // Both pushes copy today's shifts, so twice as many new ones turn up as one push explains.
  pushElsewhere(work(), work().needUser(SAM), order().id, work().today())
  expect(await outcome).toBe('crossed')
})

test.each([true, false])(
  'a plan that goes on changing can be pushed; write keys: %s',
  async (takesWriteKeys) => {
    serversTakeKeys(takesWriteKeys)
    await worker.open({ userId: SAM })
    const addShift = () => work().shifts.add({ ...shiftToday(), description: 'One more' })

    // The first push fails at the server. The later ones must neither be taken for a repeat of it
    // nor be blocked by it.
    worker.platform.fail({ operation: 'pushOrderShifts', status: 503 })
    expect(await (await open())()).toBe('failed')
    worker.platform.recover()
    const tap = await open()
    addShift()
    expect(await tap()).toBe('changed')
    // This shift is added before the plan is opened again, so it is part of what is shown and the
    // push goes through.
    addShift()
    const planned = days()
    expect(await (await open())()).toBe('done')
    expect(days()).not.toEqual(planned)
  },
)

test('a push that was held back is not taken for one that has gone out', async () => {
  serversTakeKeys(false)
  await worker.open({ userId: SAM })
  const today = shiftToday()
  // With today's shift alone there are no later ones whose move could tell whether a push has
  // happened.
  for (const { id } of shifts()) if (id !== today.id) work().shifts.remove(id)
  const tap = await open()
  // Added by hand, this looks just like the copy that a push leaves behind. The held-back push
  // must still count as not sent, and the next one must really change the days.
  const copy = oneDayLater(today)
  work().shifts.add(copy)
  expect(await tap()).toBe('changed')
  const planned = days()
  expect(await (await open())()).toBe('done')
  expect(days()).not.toEqual(planned)
})
