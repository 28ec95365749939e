import { DateTime } from 'luxon'
import { useEffect, useRef, useState } from 'react'
import { getOverlappingActivities } from '#/data/queryapi/reads'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { OfflineStore } from '#/offline/OfflineStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import type { ActivityRow, TimesheetValues } from './timesheetValues'

export interface DateTimeRange {
  /** Of the device's day and clock, "YYYY-MM-DDTHH:mm"; the server's come with their offset. */
  startDatetime: string
  endDatetime: string
}

/** An end before its start lies on the next day. */
export function toDateTimeRange(date: string, startTime: string, endTime: string): DateTimeRange {
  const endDate = endTime < startTime ? DateTime.fromISO(date).plus({ days: 1 }).toISODate() : date
  return { startDatetime: `${date}T${startTime}`, endDatetime: `${endDate}T${endTime}` }
}

const instant = (time: string) => DateTime.fromISO(time).toMillis()

/** Ranges that only touch don't overlap. */
export function overlapsAnyRange(
  date: string,
  { start_time, end_time }: Pick<ActivityRow, 'start_time' | 'end_time'>,
  ranges: readonly DateTimeRange[],
): boolean {
  const { startDatetime, endDatetime } = toDateTimeRange(date, start_time, end_time)
  const [start, end] = [instant(startDatetime), instant(endDatetime)]
  return ranges.some((range) => start < instant(range.endDatetime) && end > instant(range.startDatetime))
}

export type OverlapState = 'VALIDATING' | 'OVERLAPPING_TIME' | 'VALID_TIME'

interface Workers {
  /** Whose submitted work it must not overlap. */
  userIds: readonly EntityId[]
  /** The one that is edited doesn't overlap itself. */
  timesheetId?: number
}

type Asked = Pick<TimesheetValues, 'date' | 'activities'>

const toRanges = ({ date, activities }: Asked) =>
  activities.map(({ start_time, end_time }) => toDateTimeRange(date, start_time, end_time))
const nameOf = ({ startDatetime, endDatetime }: DateTimeRange) => `${startDatetime} ${endDatetime}`

const isChecked = () =>
  !OfflineStore.isOffline && AppStore.settingIsTrue(PlatformSettingKey.enableOverlappingTimesheetValidation)

interface Found {
  asked: readonly string[]
  ranges: readonly DateTimeRange[]
}

/** Looks for work that was submitted already for the times of the rows, whenever these change. */
export function useOverlaps(values: Asked, { userIds, timesheetId }: Workers, isNeeded: boolean) {
  const [found, setFound] = useState<Found>({ asked: [], ranges: [] })
  const newest = useRef<object>(null)
  const isOn = isNeeded && isChecked()
  const asked = toRanges(values).map(nameOf)

  /** True when there is some. */
  const check = async (): Promise<boolean> => {
    if (!isOn) return false
    const own = (newest.current = {})
    const answer = await getOverlappingActivities({ datetimeRanges: toRanges(values), userIds })
    const ranges = answer.filter(({ timesheet }) => timesheet.id !== timesheetId)
    if (newest.current === own) setFound({ asked, ranges })
    return ranges.length > 0
  }
  useEffect(() => {
    void check()
  }, [asked.join(), isOn]) // oxlint-disable-line react/exhaustive-deps

  const states = values.activities.map((row, at): OverlapState => {
    if (isOn && !found.asked.includes(asked[at]!)) return 'VALIDATING'
    return overlapsAnyRange(values.date, row, found.ranges) ? 'OVERLAPPING_TIME' : 'VALID_TIME'
  })
  return {
    states,
    isChecking: states.includes('VALIDATING'),
    hasOverlaps: states.includes('OVERLAPPING_TIME'),
    check,
  }
}
