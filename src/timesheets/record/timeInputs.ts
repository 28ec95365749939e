/*
 * Turns the asset times and activities of a timesheet into the inputs that a save sends. Both
 * converters take the way of reading a time as `toRange`: `readRange`, the default, gives cached
 * wall-clock times their offsets and zone names back, while `toldRange` passes on times as they
 * are.
 */
import type {
  ActivityTimeInput,
  AssetTimeInput,
  SavedTimesheetFragment,
  TimeRangeInput,
} from '#/data/dashboard/documents'
import type { TimeRange } from '#/util/timeRanges'
import { withOffsets, zoneNameOf } from './zones'

export const toLocalTimeRange = ({ startAt, endAt }: TimeRange): TimeRangeInput => ({
  startAt,
  startAtTz: zoneNameOf(startAt),
  endAt,
  endAtTz: zoneNameOf(endAt),
})

interface Timed {
  __typename: string
  id: string
  startAt: string | null
  endAt: string | null
}
export type ToRange = (item: Timed) => TimeRangeInput | null

/** The times of something that was read from the cache. */
export const readRange: ToRange = (item) => {
  // The offsets must come first, as `zoneNameOf` looks for a zone that fits the offset in each
  // text. With either end missing the whole range is null.
  const { startAt, endAt } = withOffsets(item)
  return startAt && endAt ? toLocalTimeRange({ startAt, endAt }) : null
}

/** The times of something as the server has told it. */
export const toldRange: ToRange = ({ startAt, endAt }) => (startAt && endAt ? { startAt, endAt } : null)

export const toAssetTimeInputs = (
  assetTimes: SavedTimesheetFragment['assetTimes'],
  toRange = readRange,
): AssetTimeInput[] =>
  (assetTimes ?? []).flatMap((time) => {
    const { asset, useTimesheetTime } = time
    if (!asset) return []
    // One that follows its timesheet goes without a range, even if it holds times itself.
    return { assetId: asset.id, useTimesheetTime, timeRange: useTimesheetTime ? null : toRange(time) }
  })

export const toActivityTimeInputs = (
  entries: SavedTimesheetFragment['activities'],
  toRange = readRange,
): ActivityTimeInput[] =>
  (entries ?? []).flatMap((entry) => {
    const { activity } = entry
    if (!activity) return []
    const { minutes } = entry.__typename === 'Break' ? entry : {}
    return {
      ...(entry.__typename === 'Break' && { minutes }),
      activityId: activity.id,
      timeRange: toRange(entry),
    }
  })
