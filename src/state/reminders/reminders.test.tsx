import { DateTime, Settings } from 'luxon'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { LegacyAnalytics } from '../analytics/LegacyAnalytics'
import { FeatureFlags } from '../flags/featureFlags'
import { RouteStore } from '../navigation/RouteStore'
import { AppStore } from '../stores/AppStore'
import { leavePhone, playPhone, type RecordedPhone } from '#/testing/recording'
import { selectedDateVar } from '../selectedDate'
import { storageService } from '#/offline/storageService'
import {
  cancelAllocationReminder,
  cancelAllocationReminders,
  reminderTime,
  type ReminderRequest,
  scheduleAllocationReminder,
  scheduleCheckOutReminder,
} from './allocationReminders'
import { openAllocationReminder } from './openAllocationReminder'
import { readReminders } from './reminderRegistry'

let phone: RecordedPhone
const inHours = (hours: number) => DateTime.now().plus({ hours })
const request = (more: Partial<ReminderRequest> = {}): ReminderRequest => ({
  allocation: { id: 7, date: inHours(5).toISO() },
  notificationType: 'checkIn',
  notificationTitle: 'Harbour bridge',
  body: 'Check in',
  scheduledTime: inHours(5),
  ...more,
})

interface Scheduled {
  notifications: { id: number; title: string; schedule: { at: Date } }[]
}
const scheduled = () =>
  phone.callsOf<Scheduled>('LocalNotifications.schedule').flatMap(({ notifications }) => notifications)
const cancelled = () =>
  phone.callsOf<Scheduled>('LocalNotifications.cancel').flatMap(({ notifications }) => notifications)
const known = async () => (await readReminders()).map(({ allocationId, type }) => `${allocationId} ${type}`)

beforeEach(async () => {
  await storageService.clearAll()
  phone = playPhone({ platform: 'android' })
  phone.answer('LocalNotifications.requestPermissions', () => ({ display: 'granted' }))
  vi.spyOn(LegacyAnalytics, 'track').mockReturnValue()
})
afterEach(() => {
  leavePhone()
  AppStore.platformSettings = {}
  Settings.defaultZone = 'system'
})

it('schedules one reminder of a kind, under an id that Android takes, and moves it with the shift', async () => {
  const first = request()
  await Promise.all([
    scheduleAllocationReminder(first),
    scheduleAllocationReminder(first),
    scheduleAllocationReminder(request({ allocation: { id: 8, date: '' } })),
  ])
  expect(scheduled()).toHaveLength(2)
  const [a, b] = scheduled()
  expect(a!.id).not.toBe(b!.id)
  for (const { id } of [a!, b!]) expect(id > 0 && id < 2 ** 31).toBe(true)

  await scheduleAllocationReminder(request({ scheduledTime: inHours(6) }))
  expect(cancelled()).toEqual([{ id: a!.id }])
  expect(await known()).toEqual(['7 checkIn', '8 checkIn'])

  // The shift was moved to a time that the reminder would miss.
  await scheduleAllocationReminder(request({ scheduledTime: inHours(-1) }))
  expect(await known()).toEqual(['8 checkIn'])
})

it.each<[string, () => unknown, Partial<ReminderRequest>?]>([
  ['a time that is past', () => {}, { scheduledTime: inHours(-0.1) }],
  ['a time that is none', () => {}, { scheduledTime: DateTime.fromISO('soon') }],
  [
    'a setting that is off',
    () => (AppStore.platformSettings = { mobile_enable_checkin_checkout_notification: '0' }),
  ],
  [
    'a worker who wants none',
    () => phone.answer('LocalNotifications.requestPermissions', () => ({ display: 'denied' })),
  ],
  ['a browser', () => leavePhone()],
  [
    'a phone that fails',
    () =>
      phone.answer('LocalNotifications.schedule', () => {
        throw new Error('No alarm')
      }),
  ],
])('schedules and keeps nothing for %s', async (_what, prepare, more) => {
  prepare()
  await scheduleAllocationReminder(request(more))
  expect(await known()).toEqual([])
  expect(LegacyAnalytics.track).not.toHaveBeenCalled()
})

it('names the client and the project when it has no title of its own', async () => {
  const titles = [
    [{ client: { name: 'Ace' }, project: { name: 'Pier' } }, 'Ace - Pier'],
    [{ client: { name: 'Ace' } }, 'Ace'],
    [undefined, ''],
  ] as const
  for (const [i, [order]] of titles.entries())
    await scheduleAllocationReminder(
      request({ allocation: { id: i, date: '', order }, notificationTitle: '' }),
    )
  expect(scheduled().map(({ title }) => title)).toEqual(titles.map(([, title]) => title))
})

it('takes the reminder to check in away at the check-in, and all of a kind when they are turned off', async () => {
  await scheduleAllocationReminder(request())
  await scheduleAllocationReminder(request({ notificationType: 'formRequired', formId: 3 }))
  const endAt = inHours(8)
  await scheduleCheckOutReminder({
    allocationDbId: 7,
    shiftStartAt: inHours(0).toISO(),
    shiftEndAt: endAt.toISO(),
    title: 'Harbour bridge',
    body: 'Check out',
  })
  expect(await known()).toEqual(['7 checkOut', '7 formRequired'])
  expect(scheduled().at(-1)!.schedule.at).toEqual(endAt.minus({ minutes: 5 }).toJSDate())

  await cancelAllocationReminder(99, 'checkOut')
  await cancelAllocationReminders({ type: 'checkOut' })
  expect(await known()).toEqual(['7 formRequired'])
  await cancelAllocationReminders()
  expect(await known()).toEqual([])
  expect(cancelled()).toHaveLength(3)
})

it('reminds at the wall-clock time of the shift, wherever the device is', () => {
  Settings.defaultZone = 'Australia/Perth'
  expect(reminderTime('2024-05-06T07:00:00+10:00').toISO()).toBe('2024-05-06T06:55:00.000+08:00')
  expect(reminderTime('2024-05-06T07:00:00').toISO()).toBe('2024-05-06T06:55:00.000+08:00')
})

it('opens the day of a tapped reminder, in the design that the tenant uses', async () => {
  const isDayDesign = vi.spyOn(FeatureFlags.today_is_special, 'isEnabled').mockReturnValue(true)
  await scheduleAllocationReminder(request({ allocation: { id: 7, date: '2024-05-07T07:00:00' } }))
  const { id } = scheduled()[0]!
  await openAllocationReminder(id + 1)
  expect(RouteStore.getCurrentPath()).toBe('/')
  await openAllocationReminder(id)
  expect(RouteStore.getCurrentPath()).toBe('/shifts?fromNotification=true')
  expect(selectedDateVar().toISODate()).toBe('2024-05-07')
  isDayDesign.mockReturnValue(false)
  await openAllocationReminder(id)
  expect(RouteStore.getCurrentPath()).toBe('/allocation/7?fromNotification=true')
  expect(await known()).toEqual(['7 checkIn'])
})
