import { DateTime, FixedOffsetZone } from 'luxon'
import { useEffect, useRef, useState } from 'react'
import { getOverlappingActivities } from '#/data/queryapi/reads'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { tryReading } from '#/data/reading/reading'
import { OfflineStore } from '#/offline/OfflineStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { dateTimeAt, placeRows } from '#/util/typedTimes'
import { utcOffsetFor, type TimesheetValues } from './timesheetValues'

interface DateTimeRange {
  /** "YYYY-MM-DDTHH:mm" by the clock of the site; the server's come with their offset. */
  startDatetime: string
  endDatetime: string
}

type Asked = Pick<TimesheetValues, 'date' | 'activities' | 'planned' | 'former' | 'utcOffset'>

const toRanges = ({ date, activities, planned, former }: Asked): DateTimeRange[] =>
  placeRows(activities, planned, former).map(({ start, end }) => ({
    startDatetime: dateTimeAt(date, start),
    endDatetime: dateTimeAt(date, end),
  }))

/** By row. Ranges that only touch don't overlap. */
export function findOverlaps(values: Asked, ranges: readonly DateTimeRange[]): boolean[] {
  const zone = FixedOffsetZone.instance(utcOffsetFor(values))
  const instant = (time: string) => DateTime.fromISO(time, { zone }).toMillis()
  return toRanges(values).map(({ startDatetime, endDatetime }) =>
    ranges.some(
      (range) =>
        instant(startDatetime) < instant(range.endDatetime) &&
        instant(endDatetime) > instant(range.startDatetime),
    ),
  )
}

export type OverlapState = 'VALIDATING' | 'OVERLAPPING_TIME' | 'VALID_TIME'

interface Workers {
  /** Whose submitted work it must not overlap. */
  userIds: readonly EntityId[]
  /** The one that is edited doesn't overlap itself. */
  timesheetId?: number
  /** Gives what becomes the one that is written now, such as what an earlier try has left at the server. */
  findTaken: () => Promise<readonly number[]>
}

const nameOf = ({ startDatetime, endDatetime }: DateTimeRange) => `${startDatetime} ${endDatetime}`

const isChecked = () =>
  !OfflineStore.isOffline && AppStore.settingIsTrue(PlatformSettingKey.enableOverlappingTimesheetValidation)

interface Found {
  asked: readonly string[]
  ranges: readonly DateTimeRange[]
}

/** Looks for work that was submitted already for the times of the rows, whenever these change. */
export function useOverlaps(values: Asked, { userIds, timesheetId, findTaken }: Workers, isNeeded: boolean) {
  const [found, setFound] = useState<Found>({ asked: [], ranges: [] })
  const newest = useRef<object>(null)
  const isOn = isNeeded && isChecked()
  const asked = toRanges(values).map(nameOf)

  /** True when there is some. */
  const check = async (): Promise<boolean> => {
    if (!isOn) return false
    const thisCheck = (newest.current = {})
    const answer = await getOverlappingActivities({
      datetimeRanges: toRanges(values),
      userIds,
      utcOffset: utcOffsetFor(values),
    })
    const taken = await tryReading(findTaken())
    const own = [timesheetId, ...(taken.success ? taken.data : [])]
    const ranges = answer.filter(({ timesheet }) => !own.includes(timesheet.id))
    if (newest.current === thisCheck) setFound({ asked, ranges })
    return ranges.length > 0
  }
  useEffect(() => {
    void check()
  }, [asked.join(), isOn]) // oxlint-disable-line react/exhaustive-deps

  const states = findOverlaps(values, found.ranges).map((isOverlapping, at): OverlapState => {
    if (isOn && !found.asked.includes(asked[at]!)) return 'VALIDATING'
    return isOverlapping ? 'OVERLAPPING_TIME' : 'VALID_TIME'
  })
  return {
    states,
    isChecking: states.includes('VALIDATING'),
    hasOverlaps: states.includes('OVERLAPPING_TIME'),
    check,
  }
}
