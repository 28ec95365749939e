import { storageService } from '#/offline/storageService'

export type AllocationReminderType = 'checkIn' | 'checkOut' | 'formRequired'

/** One reminder that the phone was given. */
export interface LocalNotificationRecord {
  /** The allocation's database id. */
  allocationId: number
  notificationId: number
  type: AllocationReminderType
  /** Of the form that is required. */
  formId?: number
  /** When the allocation is. */
  allocationDate: string
  /** When the phone reminds, in epoch milliseconds. */
  scheduledAt: number
}

const KEY = 'local_notifications'

/** Newest first. */
export async function readReminders(): Promise<LocalNotificationRecord[]> {
  return (await storageService.getItem(KEY, [])) as LocalNotificationRecord[]
}

export const writeReminders = (records: readonly LocalNotificationRecord[]): Promise<void> =>
  storageService.setItem(KEY, records)

/** Android's ids have 32 bits. */
const LARGEST_ID = 2 ** 31 - 1

/** An id that no known reminder has, nor one that was shown lately: the count of seconds, or the next free number. */
export function nextNotificationId(records: readonly LocalNotificationRecord[]): number {
  const taken = new Set(records.map(({ notificationId }) => notificationId))
  let id = Math.floor(Date.now() / 1000) % LARGEST_ID
  do id = (id % LARGEST_ID) + 1
  while (taken.has(id))
  return id
}
