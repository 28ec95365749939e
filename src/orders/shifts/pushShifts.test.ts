// @vitest-environment node
import { expect, it } from 'vitest'
import { pushShifts as pushElsewhere } from '../../../local-platform/world/shifts'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()
const SAM = 12

it('a push that somebody else has made already is shown, not made once more', async () => {
  const app = await worker.open({ userId: SAM })
  const { pushShifts } = await import('./pushShifts')
  const work = worker.platform.world.of('ridgeline')
  const order = work.orders.all()[0]!
  const read = async () => {
    const variables = { orderDbId: order.id }
    const query = app.documents.getOrderShifts
    const { data } = await app.graphClient.query({ query, variables, fetchPolicy: 'network-only' })
    return { id: data!.order!.id, dbId: order.id, shown: data!.shifts! }
  }
  const days = () => work.shifts.all().map(({ id, startAt }) => `${id} ${startAt}`)

  const seen = await read()
  pushElsewhere(work, work.needUser(SAM), order.id, work.today())
  const pushed = days()
  expect(await pushShifts(seen)).toBe('changed')
  expect(days()).toEqual(pushed)
  // They have seen it, and want another day.
  expect(await pushShifts(await read())).toBe('done')
  expect(days()).not.toEqual(pushed)
})
