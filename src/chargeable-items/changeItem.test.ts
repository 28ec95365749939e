// @vitest-environment node
import { expect, test, vi } from 'vitest'
import type { MaterialTransaction } from '#/data/queryapi/records'
import { playOlderWorker } from '#/testing/playOlderWorker'

const worker = playOlderWorker()
const SAM = 12

test('an item keeps what others have changed in it, and whoever has changed the same decides', async () => {
  const app = await worker.open({ person: { tenantId: 'ridgeline', userId: SAM } })
  const { changeItem } = await import('./changeItem')
  const { toChargeableItemFormValues, toMaterialTransactionInput } =
    await import('./materialTransactionInput')
  const { DialogStore } = await import('#/state/stores/DialogStore')
  const items = worker.work.materialTransactions
  const { id, orderId } = items.all()[0]!
  const toFields = (item: MaterialTransaction) =>
    toMaterialTransactionInput(toChargeableItemFormValues(item), orderId, undefined, item)
  const open = async () => (await app.getMaterialTransaction(id, { isNewest: true }))!

  const item = await open()
  items.change(id, { comments: 'Late' })
  expect(await changeItem(item, { ...toFields(item), quantity: 7 }, toFields)).toBe(true)
  expect(items.need(id)).toMatchObject({ quantity: 7, comments: 'Late' })

  const again = await open()
  items.change(id, { quantity: 8 })
  const saved = changeItem(again, { ...toFields(again), quantity: 9 }, toFields)
  await expect.poll(() => DialogStore.settings?.rawBody).toContain('8')
  expect(items.need(id).quantity).toBe(8)
  // Others go on while somebody thinks.
  items.change(id, { comments: 'Wet' })
  DialogStore.cancel(DialogStore.shown!)
  expect([await saved, items.need(id)]).toMatchObject([true, { quantity: 9, comments: 'Wet' }])

  const shown = await open()
  items.change(id, { quantity: 12 })
  vi.spyOn(console, 'error').mockReturnValue()
  worker.platform.fail({ operation: 'getMaterialTransactions', status: 503, times: 1 })
  const reworded = { ...toFields(shown), comments: 'On time' }
  expect([await changeItem(shown, reworded, toFields), items.need(id)]).toMatchObject([
    false,
    { quantity: 12, comments: 'Wet' },
  ])
  expect(await changeItem(shown, reworded, toFields)).toBe(true)
  expect(items.need(id)).toMatchObject({ quantity: 12, comments: 'On time' })

  // What has arrived without an answer was nobody else: it can be corrected, and taken back, without a question.
  const own = await open()
  for (const quantity of [13, 14]) {
    worker.platform.fail({ operation: 'updateMaterialTransaction', noAnswer: 'lost', times: 1 })
    expect(await changeItem(own, { ...toFields(own), quantity }, toFields)).toBe(false)
    expect(items.need(id).quantity).toBe(quantity)
  }
  expect(await changeItem(own, toFields(own), toFields)).toBe(true)
  expect(items.need(id).quantity).toBe(12)
})
