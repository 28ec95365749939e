import { DateTime } from 'luxon'
import { AppStore } from '#/state/stores/AppStore'
import { serverNow } from '#/util/serverTime'
import type { TimeRange } from '#/util/timeRanges'
import type {
  ActivityTimeInput,
  AddTimesheetInput,
  AssetTimeFragment,
  AssetTimeInput,
  CheckoutInput,
  CoordinatesInput,
  SiteEntityFragment,
  SubmitTimesheetsInput,
  SupervisorTimesheetFragment,
  TimeRangeInput,
  TimesheetFragment,
  TrackingAllocationFragment,
  UpdateSiteDiaryTimesheetInput,
  UpdateTimesheetInput,
} from '#/data/dashboard/documents'
import { timeWithOffset, withOffsets, zoneNameOf } from '../record/zones'

/** What the signature sheet gives, with the worker's name. */
export type SignatureDetails = Pick<
  SubmitTimesheetsInput,
  'signature' | 'signatureName' | 'clientSignature' | 'clientSignatureName'
>

export const toLocalTimeRange = ({ startAt, endAt }: TimeRange): TimeRangeInput => ({
  startAt,
  startAtTz: zoneNameOf(startAt),
  endAt,
  endAtTz: zoneNameOf(endAt),
})

export const toCoordinatesInput = (
  point: CoordinatesInput | null | undefined,
): CoordinatesInput | undefined =>
  point ? { latitude: point.latitude, longitude: point.longitude } : undefined

interface Timed {
  __typename: string
  id: string
  startAt: string | null
  endAt: string | null
}
type AssetTime = Timed & Pick<AssetTimeFragment, 'useTimesheetTime'> & { asset: { id: string } | null }
type Entry = Timed & { minutes?: number | null; activity: { id: string } | null }

/** The times of something that was read from the cache. */
function readRange(item: Timed): TimeRangeInput | null {
  const { startAt, endAt } = withOffsets(item)
  return startAt && endAt ? toLocalTimeRange({ startAt, endAt }) : null
}

export const toAssetTimeInputs = (
  assetTimes: readonly AssetTime[] | null,
  toRange = readRange,
): AssetTimeInput[] =>
  (assetTimes ?? []).flatMap((time) => {
    const { asset, useTimesheetTime } = time
    if (!asset) return []
    return { assetId: asset.id, useTimesheetTime, timeRange: useTimesheetTime ? null : toRange(time) }
  })

export const toActivityTimeInputs = (
  entries: readonly Entry[] | null,
  toRange = readRange,
): ActivityTimeInput[] =>
  (entries ?? []).flatMap((entry) => {
    const { __typename: type, activity, minutes } = entry
    if (!activity) return []
    return { ...(type === 'Break' && { minutes }), activityId: activity.id, timeRange: toRange(entry) }
  })

/** The signing itself: who, when and where. */
export const submitDetails = (
  { coordinates }: { coordinates: CoordinatesInput | null },
  signatures: SignatureDetails | undefined,
): SubmitTimesheetsInput | undefined =>
  signatures && {
    ...signatures,
    submittedAt: DateTime.fromMillis(serverNow()).toISO()!,
    timezone: DateTime.now().zoneName,
    coordinates: toCoordinatesInput(coordinates),
    deviceId: AppStore.device.deviceId,
  }

/** What the worker's and the supervisor's form of a timesheet have in common. */
type AnyTimesheet = Pick<
  TimesheetFragment,
  'comments' | 'location' | 'coordinates' | 'breakMinutes' | 'activities'
> & {
  workerRole: { workerRoleId: number } | null
  assetTimes: readonly AssetTime[] | null
  allowances: readonly { allowanceId: number }[] | null
}

/** What every kind of save tells of a timesheet. */
const toCommonInput = (timesheet: AnyTimesheet) => ({
  comments: timesheet.comments ?? '',
  location: timesheet.location,
  workerRoleId: timesheet.workerRole?.workerRoleId,
  assetTimes: toAssetTimeInputs(timesheet.assetTimes),
  activityTimes: toActivityTimeInputs(timesheet.activities),
  breakMinutes: timesheet.breakMinutes,
  coordinates: toCoordinatesInput(timesheet.coordinates) ?? null,
  allowances: (timesheet.allowances ?? []).map(({ allowanceId }) => ({ allowanceId })),
})

export const toDocketInput = ({ capturedDocket }: Pick<TimesheetFragment, 'capturedDocket'>) =>
  capturedDocket && {
    docketDetails: { number: capturedDocket.number ?? '', filePath: capturedDocket.filePath },
  }

/** Where and when it is: settled once the server has the timesheet. */
export const toNewOnlyInput = ({ date, site }: TimesheetFragment) => ({
  date,
  clientId: site?.client?.clientId,
  projectId: site?.project?.projectId,
})

type Allocation = Pick<
  TrackingAllocationFragment,
  | '__typename'
  | 'id'
  | 'checkedInAt'
  | 'checkedInAtTz'
  | 'checkedOutAt'
  | 'checkedOutAtTz'
  | 'checkedOutCoordinates'
>

const toCheckout = (allocation: Allocation): CheckoutInput | undefined => {
  const { checkedOutAtTz: timezone, checkedOutCoordinates } = allocation
  const checkedOutAt = timezone && timeWithOffset(allocation, 'checkedOutAt', timezone)
  if (!checkedOutAt) return undefined
  return { checkedOutAt, timezone, coordinates: toCoordinatesInput(checkedOutCoordinates) }
}

export function toAddTimesheetInput(
  timesheet: TimesheetFragment,
  allocation?: Allocation | null,
  signatures?: SignatureDetails,
): AddTimesheetInput {
  const timezone = allocation?.checkedInAtTz ?? DateTime.now().zoneName
  const checkedInAt = allocation && timeWithOffset(allocation, 'checkedInAt', timezone)
  return {
    ...toCommonInput(timesheet),
    ...toNewOnlyInput(timesheet),
    workerId: AppStore.user!.user_id,
    capturedDocket: toDocketInput(timesheet),
    digitalDocketId: timesheet.digitalDocket?.id,
    deviceId: AppStore.device.deviceId,
    allocationId: allocation?.id,
    submit: submitDetails(timesheet, signatures),
    ...(checkedInAt && { checkedInAt, timezone }),
    checkout: allocation ? toCheckout(allocation) : undefined,
  }
}

export function toUpdateTimesheetInput(
  timesheet: TimesheetFragment,
  signatures?: SignatureDetails,
): UpdateTimesheetInput {
  if (!timesheet.workerRole) throw new Error('The timesheet has no worker role')
  const { trackingAllocation: allocation } = timesheet
  return {
    ...toCommonInput(timesheet),
    allocationId: allocation?.trackingAllocationId,
    capturedDocket: toDocketInput(timesheet),
    // Left out, a removed one would stay.
    digitalDocketId: timesheet.digitalDocket?.id ?? null,
    submit: submitDetails(timesheet, signatures),
    checkout: allocation?.checkedInAt ? toCheckout(allocation) : undefined,
  }
}

/** One changed timesheet inside the save of a site diary. */
export const toEditTimesheetInput = (
  timesheet: SupervisorTimesheetFragment,
): UpdateSiteDiaryTimesheetInput => ({
  ...toCommonInput(timesheet),
  timesheetId: timesheet.id,
  allocationId: timesheet.trackingAllocation?.id,
})

/** One timesheet that only the device knows, inside the save of a site diary. */
export function toSiteDiaryTimesheetInput(
  timesheet: SupervisorTimesheetFragment,
  site: SiteEntityFragment | null,
): AddTimesheetInput {
  const { breakMinutes: _, ...input } = toCommonInput(timesheet)
  return {
    ...input,
    date: timesheet.date,
    workerId: timesheet.worker!.workerId,
    clientId: site?.client?.clientId,
    projectId: site?.project?.projectId ?? null,
    allocationId: timesheet.trackingAllocation?.id,
  }
}
