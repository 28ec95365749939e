// @vitest-environment node
import { expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()

it('leaves an allocation confirmed when the server refuses that it is declined right after', async () => {
  const app = await worker.open()
  await app.fetchDay()
  const { id } = app.day().trackingAllocations!.find(({ status }) => status!.name === 'pending')!
  const status = () => app.day().trackingAllocations!.find((allocation) => allocation.id === id)!.status!.name
  const body = { data: null, errors: [{ message: 'The period is closed' }] }
  worker.platform.fail({ operation: 'confirmDailyLogTrackingAllocation', delay: 200, times: 1 })
  worker.platform.fail({ operation: 'declineDailyLogTrackingAllocation', status: 200, body })

  const confirmed = app.confirmTrackingAllocation(`TrackingAllocation:${id}`)
  await vi.waitFor(() => expect(app.changes()[0]?.getSnapshot().matches('syncing')).toBe(true))
  expect(await app.declineTrackingAllocation(`TrackingAllocation:${id}`)).toMatchObject({ success: false })
  expect(await confirmed).toMatchObject({ success: true })
  expect(status()).toBe('confirmed')
})
