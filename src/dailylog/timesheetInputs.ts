import { DateTime } from 'luxon'
import { AppStore } from '#/app/stores/AppStore'
import { isTimed, isBreak } from './timesheetEntries'
import type {
  ActivityTimeInput,
  AddTimesheetInput,
  AssetTimeFragment,
  AssetTimeInput,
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
import type { TimesheetEntry } from './timesheetRecord'

/** What the signature sheet gives, with the worker's name. */
export type SignatureDetails = Pick<
  SubmitTimesheetsInput,
  'signature' | 'signatureName' | 'clientSignature' | 'clientSignatureName'
>

/** A wall-clock time, taken for one of a zone. */
const inZone = (local: string, zone = DateTime.now().zoneName): string =>
  DateTime.fromISO(local, { zone }).startOf('second').toISO({ suppressMilliseconds: true })!

export function toLocalTimeRange({ startAt, endAt }: { startAt: string; endAt: string }): TimeRangeInput {
  const zone = DateTime.now().zoneName
  return { startAt: inZone(startAt), startAtTz: zone, endAt: inZone(endAt), endAtTz: zone }
}

export const toCoordinatesInput = (
  point: CoordinatesInput | null | undefined,
): CoordinatesInput | undefined =>
  point ? { latitude: point.latitude, longitude: point.longitude } : undefined

type AssetTime = Pick<AssetTimeFragment, 'useTimesheetTime' | 'startAt' | 'endAt'> & {
  asset: { id: string } | null
}

export const toAssetTimeInputs = (assetTimes: readonly AssetTime[] | null): AssetTimeInput[] =>
  (assetTimes ?? []).flatMap(({ asset, useTimesheetTime, startAt, endAt }) => {
    if (!asset) return []
    const timeRange = !useTimesheetTime && startAt && endAt ? toLocalTimeRange({ startAt, endAt }) : null
    return { assetId: asset.id, useTimesheetTime, timeRange }
  })

export const toActivityTimeInputs = (entries: readonly TimesheetEntry[] | null): ActivityTimeInput[] =>
  (entries ?? []).flatMap((entry) => {
    if (!entry.activity) return []
    const timeRange = isTimed(entry) ? toLocalTimeRange(entry) : null
    return { ...(isBreak(entry) && { minutes: entry.minutes }), activityId: entry.activity.id, timeRange }
  })

/** The signing itself: who, when and where. */
export const submitDetails = (
  { coordinates }: Pick<TimesheetFragment, 'coordinates'>,
  signatures: SignatureDetails | undefined,
): SubmitTimesheetsInput | undefined =>
  signatures && {
    ...signatures,
    submittedAt: DateTime.now().toISO(),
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

const toDocketInput = ({ capturedDocket }: TimesheetFragment) =>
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
  'id' | 'checkedInAt' | 'checkedInAtTz' | 'checkedOutAt' | 'checkedOutAtTz' | 'checkedOutCoordinates'
>

export function toAddTimesheetInput(
  timesheet: TimesheetFragment,
  allocation?: Allocation | null,
  signatures?: SignatureDetails,
): AddTimesheetInput {
  const { checkedInAt, checkedInAtTz, checkedOutAt, checkedOutAtTz, checkedOutCoordinates } = allocation ?? {}
  return {
    ...toCommonInput(timesheet),
    ...toNewOnlyInput(timesheet),
    workerId: AppStore.user!.user_id,
    capturedDocket: toDocketInput(timesheet),
    digitalDocketId: timesheet.digitalDocket?.id,
    deviceId: AppStore.device.deviceId,
    allocationId: allocation?.id,
    submit: submitDetails(timesheet, signatures),
    ...(checkedInAt && { checkedInAt, timezone: checkedInAtTz }),
    ...(checkedOutAt && {
      checkout: {
        checkedOutAt,
        timezone: checkedOutAtTz,
        coordinates: toCoordinatesInput(checkedOutCoordinates),
      },
    }),
  }
}

export function toUpdateTimesheetInput(
  timesheet: TimesheetFragment,
  signatures?: SignatureDetails,
): UpdateTimesheetInput {
  if (!timesheet.workerRole) throw new Error('The timesheet has no worker role')
  const { trackingAllocationId, checkedInAt, checkedOutAt, checkedOutAtTz, checkedOutCoordinates } =
    timesheet.trackingAllocation ?? {}
  return {
    ...toCommonInput(timesheet),
    allocationId: trackingAllocationId,
    capturedDocket: toDocketInput(timesheet),
    digitalDocketId: timesheet.digitalDocket?.id,
    submit: submitDetails(timesheet, signatures),
    ...(checkedInAt &&
      checkedOutAt &&
      checkedOutAtTz && {
        checkout: {
          checkedOutAt: inZone(checkedOutAt, checkedOutAtTz),
          timezone: checkedOutAtTz,
          coordinates: toCoordinatesInput(checkedOutCoordinates),
        },
      }),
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
