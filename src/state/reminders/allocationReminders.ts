import { DateTime } from 'luxon'
import { LegacyAnalytics } from '../analytics/LegacyAnalytics'
import { PlatformSettingKey } from '../settings/platformSettings'
import { AppStore } from '../stores/AppStore'
import {
  cancelNotifications,
  requestNotificationPermission,
  scheduleNotification,
} from '#/device/localNotifications'
import { isNative } from '#/device/platform'
import { oneByOne } from '#/util/oneByOne'
import {
  type AllocationReminderType,
  type LocalNotificationRecord,
  nextNotificationId,
  readReminders,
  writeReminders,
} from './reminderRegistry'

interface Named {
  name?: string | null
}

export interface ReminderRequest {
  allocation: {
    /** The database id. */
    id: number
    date: string
    order?: { client?: Named | null; project?: Named | null } | null
  }
  notificationType: AllocationReminderType
  body: string
  scheduledTime: DateTime
  /** Without one, the order's client and project. */
  notificationTitle?: string
  formId?: number
}

const settingOf: Record<AllocationReminderType, string> = {
  checkIn: PlatformSettingKey.enableCheckInCheckOutNotifications,
  checkOut: PlatformSettingKey.enableCheckInCheckOutNotifications,
  formRequired: PlatformSettingKey.enableAllocationFormRequiredNotifications,
}

const nameOf: Record<AllocationReminderType, string> = {
  checkIn: 'Check In',
  checkOut: 'Check Out',
  formRequired: 'Required Forms',
}

export const trackReminder = (
  type: AllocationReminderType,
  what: 'Scheduled' | 'Cleaned Up' | 'Opened',
): void => LegacyAnalytics.track('Allocations', 'Allocation View', `${nameOf[type]} Notification ${what}`)

const oneAtATime = oneByOne()

/** Each change reads and writes the whole registry, so they run one at a time; a failure is logged and ends there. */
const inTurn = (type: AllocationReminderType | undefined, change: () => Promise<void>): Promise<void> =>
  oneAtATime(change).catch((error: unknown) =>
    AppStore.logError(error instanceof Error ? error : new Error(String(error)), { type }),
  )

const titleOf = ({ notificationTitle, allocation: { order } }: ReminderRequest): string =>
  notificationTitle ||
  (order?.project ? [order.client, order.project] : [order?.client])
    .map((named) => named?.name ?? '')
    .join(' - ')

/** Takes reminders from the phone and from the registry; gives those that are left. */
async function drop(
  records: readonly LocalNotificationRecord[],
  dropped: readonly LocalNotificationRecord[],
): Promise<LocalNotificationRecord[]> {
  if (dropped.length === 0) return [...records]
  await cancelNotifications(dropped.map(({ notificationId }) => notificationId))
  const left = records.filter((record) => !dropped.includes(record))
  await writeReminders(left)
  return left
}

/**
 * Lets the phone remind the worker. An allocation has one reminder of each type; asked for again with another time, it
 * moves there. Nothing happens in a browser, for a time that is past, or when the tenant or the worker wants none.
 */
export async function scheduleAllocationReminder(request: ReminderRequest): Promise<void> {
  if (!isNative()) return
  const { allocation, notificationType: type, scheduledTime, body, formId } = request
  const { session } = AppStore
  await inTurn(type, async () => {
    if (AppStore.session !== session || !AppStore.settingIsTrue(settingOf[type])) return
    const scheduledAt = scheduledTime.toMillis()
    const known = await readReminders()
    const former = known.filter((record) => record.allocationId === allocation.id && record.type === type)
    if (Number.isNaN(scheduledAt) || former.some((record) => record.scheduledAt === scheduledAt)) return
    const others = await drop(known, former)
    if (scheduledAt < Date.now() || (await requestNotificationPermission()) !== 'granted') return
    const notificationId = nextNotificationId(others)
    await scheduleNotification({
      id: notificationId,
      title: titleOf(request),
      body,
      at: scheduledTime.toJSDate(),
    })
    const record = { allocationId: allocation.id, notificationId, type, formId, scheduledAt }
    await writeReminders([{ ...record, allocationDate: allocation.date }, ...others])
    trackReminder(type, 'Scheduled')
  })
}

export const cancelAllocationReminder = (allocationId: number, type: AllocationReminderType): Promise<void> =>
  inTurn(type, async () => {
    const records = await readReminders()
    const cancelled = records.filter((record) => record.allocationId === allocationId && record.type === type)
    if (cancelled.length === 0) return
    await drop(records, cancelled)
    trackReminder(type, 'Cleaned Up')
  })

/** All reminders, or those of one type. */
export const cancelAllocationReminders = ({ type }: { type?: AllocationReminderType } = {}): Promise<void> =>
  inTurn(type, async () => {
    const records = await readReminders()
    await drop(
      records,
      records.filter((record) => !type || record.type === type),
    )
  })

/** Five minutes before a wall-clock time, on the device's own clock whatever the site's zone is. */
export const reminderTime = (iso: string): DateTime =>
  DateTime.fromISO(iso, { setZone: true }).setZone('default', { keepLocalTime: true }).minus({ minutes: 5 })

interface CheckOutReminder {
  allocationDbId: number
  shiftStartAt: string
  shiftEndAt: string
  title: string
  body: string
}

/** Who has checked in needs no reminder of it any more, but one to check out. */
export async function scheduleCheckOutReminder(reminder: CheckOutReminder): Promise<void> {
  await cancelAllocationReminder(reminder.allocationDbId, 'checkIn')
  await scheduleAllocationReminder({
    allocation: { id: reminder.allocationDbId, date: reminder.shiftStartAt },
    notificationTitle: reminder.title,
    notificationType: 'checkOut',
    body: reminder.body,
    scheduledTime: reminderTime(reminder.shiftEndAt),
  })
}
