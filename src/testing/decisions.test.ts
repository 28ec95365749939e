// @vitest-environment node
import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { DecisionName } from '#/data/decisionNames'
import { playOlderWorker } from './playOlderWorker'
import type { App } from './writeRow'

const MIA = 11
const SAM = 12
const worker = playOlderWorker()

interface DecisionRow {
  /** Who decides, when not Mia. */
  userId?: number
  /** The operation that reads the record anew. */
  reads: string
  /** Opens the page, and gives its button. */
  open(app: App): Promise<() => Promise<{ success?: boolean }>>
  /** Somebody else changes what the page shows. */
  change(): unknown
  isDecided(): boolean
}

const order = () => worker.work.orders.find(({ name }) => name.startsWith('Bridge deck'))!
const shiftOfToday = () =>
  worker.work.shifts.find(
    ({ orderRoleId, startAt }) =>
      worker.work.orderRoles.need(orderRoleId).orderId === order().id &&
      startAt.startsWith(worker.work.today()),
  )!
let orderEnd = ''

const rows: Record<DecisionName, DecisionRow> = {
  pushedShifts: {
    userId: SAM,
    reads: 'getOrderShifts',
    async open() {
      const { readAnew } = await import('#/data/dashboard/readAnew')
      const { getOrderShifts } = await import('#/data/dashboard/documents')
      const { pushShifts } = await import('#/orders/shifts/pushShifts')
      orderEnd = order().endAt
      const { order: planned, shifts } = await readAnew(getOrderShifts, { orderDbId: order().id })
      const push = { id: planned!.id, dbId: order().id, shown: shifts! }
      return async () => ({ success: (await pushShifts(push)) === 'done' })
    },
    change: () => worker.work.shifts.add({ ...shiftOfToday(), description: 'One more' }),
    isDecided: () => order().endAt !== orderEnd,
  },
}

beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue())

describe.each(Object.entries(rows))('%s', (_name, row) => {
  const open = () => worker.open({ person: { tenantId: 'ridgeline', userId: row.userId ?? MIA } })

  test('what somebody else has changed meanwhile is seen before it is decided', async () => {
    const app = await open()
    const tap = await row.open(app)
    row.change()
    expect(await tap()).toMatchObject({ success: false })
    expect(row.isDecided()).toBe(false)
    const tapAgain = await row.open(app)
    expect(await tapAgain()).toMatchObject({ success: true })
    expect(row.isDecided()).toBe(true)
  })

  test('nothing is decided while nobody can tell what there is', async () => {
    const tap = await row.open(await open())
    worker.platform.fail({ operation: row.reads, status: 503 })
    expect(await tap()).toMatchObject({ success: false })
    expect(row.isDecided()).toBe(false)
    worker.platform.recover()
    expect(await tap()).toMatchObject({ success: true })
    expect(row.isDecided()).toBe(true)
  })
})
