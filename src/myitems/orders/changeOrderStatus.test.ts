// @vitest-environment node
import { expect, test, vi } from 'vitest'
import { playOlderWorker } from '#/testing/playOlderWorker'

const worker = playOlderWorker()
const SAM = 12
const ORDER = 4104

test.each([
  ['lost', true],
  ['unsent', false],
] as const)('a status whose answer is %s is told as it is at the server', async (noAnswer, isThere) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open({ person: { tenantId: 'ridgeline', userId: SAM } })
  const { changeOrderStatus } = await import('./changeOrderStatus')
  const { DialogStore } = await import('#/state/stores/DialogStore')
  const shown = (await app.getOrder(ORDER, { isNewest: true }))!
  const statuses = await app.getOrderStatuses()
  worker.platform.fail({ operation: 'updateOrderStatus', noAnswer })
  const confirmed = statuses!.find(({ name }) => name === 'confirmed')!
  expect(await changeOrderStatus(shown, confirmed)).toMatchObject({ success: isThere })
  expect(worker.work.orders.need(ORDER).status === 'CONFIRMED').toBe(isThere)
  expect(DialogStore.shown).toBeFalsy()
})
