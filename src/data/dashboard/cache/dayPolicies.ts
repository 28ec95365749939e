import type { FieldFunctionOptions, FieldPolicy, Reference, TypePolicies } from '@apollo/client'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { reminderTime, scheduleAllocationReminder } from '#/state/reminders/allocationReminders'
import { AppStore } from '#/state/stores/AppStore'
import { t } from '#/foundation/texts/translator'
import { getQueuedFormOperationByCacheId } from '#/offline/queue/lookups'
import { cacheId } from '../cacheId'
import type { DashboardCache } from './DashboardCache'
import { type List, mergeByKey, type MergeOptions, mergeWithUnsent } from './mergeByKey'
import { localTime } from './timesheetPolicies'

const isTimesheet = (item: Reference) => item.__ref.startsWith('Timesheet:')
const isAllocation = (item: Reference) => item.__ref.startsWith('TrackingAllocation:')

const own = (options: Pick<FieldFunctionOptions, 'cache'>) => (options.cache as DashboardCache).own

const byTimesheetId = mergeWithUnsent('timesheetId')
const byAllocationId = mergeWithUnsent('trackingAllocationId')

/**
 * The server's copy of a timesheet that was made here and is still on its way stays out of the lists, and one that is changed
 * here stands for its copy in whatever day that comes.
 */
function mergeTimesheets(stored: List, incoming: List, options: MergeOptions): List {
  const { fields, filledBy } = own(options)
  const idOf = (item: Reference) => options.readField<number>('timesheetId', item)
  const changed = [...fields.keys()].map((name) => ({ __ref: name })).filter(isTimesheet)
  const byId = new Map(changed.map((item) => [idOf(item), item]))
  const known = incoming?.map((item) => byId.get(idOf(item) ?? NaN) ?? item)
  const others = known?.filter((item) => {
    const allocation = options.readField<Reference>('trackingAllocation', item)
    const here = allocation && filledBy.get(allocation.__ref)
    return !here || here === item.__ref || !!idOf({ __ref: here })
  })
  return byTimesheetId(stored, others, options)
}

function mergeAllocations(stored: List, incoming: List, options: MergeOptions): List {
  if (AppStore.settingIsTrue(PlatformSettingKey.allowCheckInOut))
    incoming?.forEach((allocation) => remind(allocation, options.readField))
  return byAllocationId(stored, incoming, options)
}

function remind(allocation: Reference, readField: FieldFunctionOptions['readField']): void {
  const shift = readField<Reference>('shift', allocation)
  const startAt = shift && readField<string>('startAt', shift)
  const status = readField<Reference>('status', allocation)
  if (!startAt || !status || readField('name', status) !== 'confirmed' || !isShown(allocation, readField))
    return
  const site = readField<Reference>('site', allocation)
  void scheduleAllocationReminder({
    allocation: { id: readField<number>('trackingAllocationId', allocation)!, date: startAt },
    notificationTitle: (site && readField<string>('name', site)) ?? '',
    notificationType: 'checkIn',
    body: t('allocation.checkInNotification'),
    scheduledTime: reminderTime(startAt),
  })
}

const isShown = (allocation: Reference, readField: FieldFunctionOptions['readField']) =>
  !!readField('showInFeed', allocation)

const feed: FieldPolicy<List> = {
  /** Timesheets and shifts without one by time, a shift first at the same time; then timesheets without a time. */
  read(stored, { canRead, readField }) {
    const placeOf = (item: Reference) => {
      const isWritten = isTimesheet(item)
      const time = readField<string>('startAt', isWritten ? item : readField<Reference>('shift', item)) ?? ''
      return [Number(isWritten && !time), time, Number(isWritten)].join(' ')
    }
    return (stored ?? [])
      .filter((item) => canRead(item) && (isTimesheet(item) || isShown(item, readField)))
      .map((item) => ({ item, place: placeOf(item) }))
      .sort((a, b) => (a.place === b.place ? 0 : a.place < b.place ? -1 : 1))
      .map(({ item }) => item)
  },
  merge: (stored, incoming, options) => [
    ...(mergeTimesheets(stored?.filter(isTimesheet), incoming?.filter(isTimesheet), options) ?? []),
    ...(mergeAllocations(stored?.filter(isAllocation), incoming?.filter(isAllocation), options) ?? []),
  ],
}

const formResults: FieldPolicy<List> = {
  merge: mergeByKey('formResultDbId', (item) => !!getQueuedFormOperationByCacheId(item.__ref)),
}

const byDate = (object: Readonly<Record<string, unknown>>) => {
  const date = object.date ?? object.id
  return date ? cacheId(String(object.__typename), String(date)) : undefined
}

export const dayPolicies: TypePolicies = {
  DailyLog: {
    keyFields: byDate,
    fields: {
      feed,
      payableHours(_stored, { readField }) {
        const timesheets = (readField<List>('feed') ?? []).filter(isTimesheet)
        return timesheets.reduce((hours, item) => hours + (readField<number>('payableHours', item) ?? 0), 0)
      },
    },
  },
  WorkerDay: {
    keyFields: byDate,
    fields: {
      timesheets: { merge: mergeTimesheets },
      trackingAllocations: {
        read: (stored: List, { canRead, readField }) =>
          (stored ?? []).filter((item) => canRead(item) && isShown(item, readField)),
        merge: mergeAllocations,
      },
    },
  },
  TrackingAllocation: {
    fields: {
      checkedInAt: localTime,
      checkedOutAt: localTime,
      myFormResults: formResults,
      collaborativeOrderFormResults: formResults,
      showInFeed: (_stored, { readField }) => !readField('timesheetGlobalId'),
      timesheet(_stored, { readField }) {
        const id = readField<string>('timesheetGlobalId')
        const timesheet = id ? { __ref: cacheId('Timesheet', id) } : null
        // One of which only the id is known is not there yet.
        return timesheet && readField('completedAt', timesheet) !== undefined ? timesheet : null
      },
    },
  },
}
