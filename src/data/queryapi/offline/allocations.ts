import { DataStore } from '../stores/DataStore'
import { t } from '#/foundation/texts/translator'
import { isServerId } from '#/offline/isServerId'
import { unsentRecords } from './lists/keepUnsent'
import { getOfflineList, updateIfThereIsRoom, updateOfflineList } from './lists/updateOfflineList'
import { isStorageFull } from '#/offline/storageService'
import { errorText } from '#/util/errorText'
import { MessageService } from '#/util/MessageService'
import { recordName } from '#/offline/queue/operationKinds'
import { queueOfflineAction } from '#/offline/queue/queueOfflineAction'
import { AllocationStatusId, type LegacyAllocation } from '../records'
import type { CheckOutPayload, Place } from '../writes/payloads'
import { makeCheckOutTimesheet } from './timesheetRecords'

/** A change that lies on the device, or why it could not be kept. */
export type KeptResult = { success: true } | { success: false; error: unknown }

/**
 * Changes an allocation where the device keeps it and where the screens read it. One that the device did not have, such
 * as a shift of next month, is kept from now on.
 */
async function changeOfflineAllocation(
  allocation: LegacyAllocation,
  changes: Partial<LegacyAllocation>,
): Promise<void> {
  await updateOfflineList('allocations', (allocations) => {
    const stored = allocations.find(({ id }) => id === allocation.id)
    const changed = { ...(stored ?? allocation), ...changes }
    return stored ? allocations.map((one) => (one === stored ? changed : one)) : [changed, ...allocations]
  })
  DataStore.allocations.updateItem(allocation.id, changes)
}

async function keep(work: () => Promise<void>): Promise<KeptResult> {
  try {
    await work()
    return { success: true }
  } catch (error) {
    console.error('[gt]: Unable to keep a change of an allocation:', error)
    const text = isStorageFull(error) ? t('offline.notKept') : errorText(error)
    MessageService.addMessage({ text, variant: 'error' })
    return { success: false, error }
  }
}

/** What a worker may say to an allocation. */
export type AllocationAnswer = (typeof AllocationStatusId)[keyof typeof AllocationStatusId]

export const statusOfAnswer = (id: AllocationAnswer): LegacyAllocation['status'] => ({
  id,
  name: id === AllocationStatusId.confirmed ? 'confirmed' : 'declined',
})

export const changeAllocationStatusOffline = (
  allocation: LegacyAllocation,
  statusId: AllocationAnswer,
): Promise<KeptResult> =>
  keep(async () => {
    await changeOfflineAllocation(allocation, { status: statusOfAnswer(statusId) })
    const isConfirmed = statusId === AllocationStatusId.confirmed
    await queueOfflineAction({
      action: isConfirmed ? 'allocationConfirm' : 'allocationDecline',
      entityId: String(allocation.id),
      title: t(isConfirmed ? 'offline.confirmTitle' : 'offline.declineTitle'),
    })
  })

/** The server has taken a change: it shows at once, and still does when the connection goes. */
export async function noteSentChange(id: number, changes: Partial<LegacyAllocation>): Promise<void> {
  DataStore.allocations.updateItem(id, changes)
  await updateIfThereIsRoom('allocations', (allocations) =>
    allocations.map((one) => (one.id === id ? { ...one, ...changes } : one)),
  )
}

/** `time` has its offset. */
export const checkinAllocationOffline = (
  allocation: LegacyAllocation,
  time: string,
  position?: Place | null,
): Promise<KeptResult> =>
  keep(async () => {
    await changeOfflineAllocation(allocation, {
      check_in_time: time,
      check_in_geolocation: position ?? null,
    })
    await queueOfflineAction({
      action: 'allocationCheckin',
      entityId: String(allocation.id),
      title: t('offline.checkinTitle'),
    })
  })

export const checkoutAllocationOffline = (
  allocation: LegacyAllocation,
  payload: CheckOutPayload,
): Promise<KeptResult> =>
  keep(async () => {
    const stored = (await getOfflineList('allocations'))?.find(({ id }) => id === allocation.id)
    // The check-in may be known to the device only.
    const timesheet = makeCheckOutTimesheet(stored ?? allocation, payload)
    // The shift is checked out anew. A timesheet that the worker wrote for it has a change of its own, and stays.
    const isReplaced = ({ id }: { id: number }) =>
      id === stored?.timesheet?.id && !isServerId(id) && !unsentRecords().has(recordName('timesheet', id))
    await updateOfflineList('timesheets', (timesheets) => [
      timesheet,
      ...timesheets.filter((other) => !isReplaced(other)),
    ])
    await changeOfflineAllocation(allocation, {
      check_out_time: payload.check_out_time,
      check_out_geolocation: payload.check_out_geolocation ?? null,
      timesheet: { id: timesheet.id } as LegacyAllocation['timesheet'],
    })
    await queueOfflineAction({
      action: 'allocationCheckout',
      entityId: String(allocation.id),
      title: t('offline.checkoutTitle'),
    })
  })
