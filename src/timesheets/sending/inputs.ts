/*
 * Builds the inputs with which timesheets go to the server, from the records that the device
 * holds. New, changed and site diary timesheets share one core of content, break and coordinates,
 * and each builder adds or leaves out what its own request needs. A signing and a check-out are
 * parts of their own, left undefined when there is nothing to tell. The signed-in user and the
 * device come from AppStore, so a user must be present before a new timesheet is built.
 */
import { DateTime } from 'luxon'
import { AppStore } from '#/state/stores/AppStore'
import { serverNow } from '#/util/serverTime'
import type {
  AddTimesheetInput,
  CheckoutInput,
  CoordinatesInput,
  SubmitTimesheetsInput,
  SupervisorSiteDiaryFragment,
  SupervisorTimesheetFragment,
  TimesheetFragment,
  TrackingAllocationFragment,
  UpdateSiteDiaryTimesheetInput,
  UpdateTimesheetInput,
} from '#/data/dashboard/documents'
import { type AnyTimesheet, toContent, type Whole } from '../record/fields'
import { timeWithOffset } from '../record/zones'

/** What the signature sheet gives, with the worker's name. */
export type SignatureDetails = Pick<
  SubmitTimesheetsInput,
  'signature' | 'signatureName' | 'clientSignature' | 'clientSignatureName'
>

/**
 * Copies the two numbers by name, since a record from the cache may carry more, such as
 * __typename, and a GraphQL input refuses fields it does not declare. A missing point gives
 * undefined, which toCommonInput turns into an explicit null.
 */
export const toCoordinatesInput = (
  point: CoordinatesInput | null | undefined,
): CoordinatesInput | undefined =>
  point ? { latitude: point.latitude, longitude: point.longitude } : undefined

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

/** What every kind of save tells of a timesheet. */
const toCommonInput = <
  Timesheet extends AnyTimesheet & Pick<TimesheetFragment, 'breakMinutes' | 'coordinates'>,
>(
  timesheet: Timesheet,
) => ({
  ...toContent(timesheet),
  breakMinutes: timesheet.breakMinutes,
  coordinates: toCoordinatesInput(timesheet.coordinates) ?? null,
})

/** Where and when it is: settled once the server has the timesheet. */
export const toNewOnlyInput = ({ date, site }: Pick<TimesheetFragment, 'date' | 'site'>) => ({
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

/**
 * A check-out is told only with its zone: without checkedOutAtTz, or when no time comes out, the
 * whole part is left out rather than sent in halves.
 */
const toCheckout = (allocation: Allocation): CheckoutInput | undefined => {
  const { checkedOutAtTz: timezone, checkedOutCoordinates } = allocation
  const checkedOutAt = timezone && timeWithOffset(allocation, 'checkedOutAt', timezone)
  if (!checkedOutAt) return undefined
  return { checkedOutAt, timezone, coordinates: toCoordinatesInput(checkedOutCoordinates) }
}

export function toAddTimesheetInput(
  timesheet: Omit<TimesheetFragment, 'trackingAllocation'>,
  allocation?: Allocation | null,
  signatures?: SignatureDetails,
): Whole<AddTimesheetInput> {
  // A check-in without a zone of its own, and a timesheet without an allocation, fall back to the
  // zone of the device. Below, the zone is sent only together with a check-in time, so for a loose
  // timesheet this fallback never leaves the device.
  const timezone = allocation?.checkedInAtTz ?? DateTime.now().zoneName
  const checkedInAt = allocation && timeWithOffset(allocation, 'checkedInAt', timezone)
  return {
    ...toCommonInput(timesheet),
    ...toNewOnlyInput(timesheet),
    workerId: AppStore.user!.user_id,
    digitalDocketId: timesheet.digitalDocket?.id,
    deviceId: AppStore.device.deviceId,
    allocationId: allocation?.id,
    submit: submitDetails(timesheet, signatures),
    checkedInAt: checkedInAt || undefined,
    timezone: checkedInAt ? timezone : undefined,
    checkout: allocation ? toCheckout(allocation) : undefined,
  }
}

/**
 * Sends neither day, client, project nor worker, so a change of those on the device does not reach
 * the server this way. The check-out goes along only if the allocation has a check-in.
 */
export function toUpdateTimesheetInput(
  timesheet: TimesheetFragment,
  signatures?: SignatureDetails,
): Whole<UpdateTimesheetInput> {
  // Stops before any input is built, so callers must be ready for an error here.
  // toAddTimesheetInput makes no such check.
  if (!timesheet.workerRole) throw new Error('The timesheet has no worker role')
  const { trackingAllocation: allocation } = timesheet
  return {
    ...toCommonInput(timesheet),
    allocationId: allocation?.trackingAllocationId,
    submit: submitDetails(timesheet, signatures),
    checkout: allocation?.checkedInAt ? toCheckout(allocation) : undefined,
  }
}

/** One changed timesheet inside the save of a site diary. */
export const toEditTimesheetInput = (
  timesheet: SupervisorTimesheetFragment,
): Whole<UpdateSiteDiaryTimesheetInput, SupervisorTimesheetFragment> => ({
  ...toCommonInput(timesheet),
  timesheetId: timesheet.id,
  allocationId: timesheet.trackingAllocation?.id,
})

/** One timesheet that only the device knows, inside the save of a site diary. */
export function toSiteDiaryTimesheetInput(
  timesheet: SupervisorTimesheetFragment,
  diary: Pick<SupervisorSiteDiaryFragment, 'site' | 'order'> | null | undefined,
): AddTimesheetInput {
  // Takes the break out of the shared core, so that this save goes without it.
  const { breakMinutes: _, ...input } = toCommonInput(timesheet)
  // Client and project come from the diary, not from the timesheet's own site. The location is the
  // timesheet's own, else the first one of the diary's order, else null. The worker must be known,
  // or reading the workerId throws.
  return {
    ...input,
    location: timesheet.location ?? diary?.order?.locationOne?.location ?? null,
    date: timesheet.date,
    workerId: timesheet.worker!.workerId,
    clientId: diary?.site?.client?.clientId,
    projectId: diary?.site?.project?.projectId ?? null,
    allocationId: timesheet.trackingAllocation?.id,
  }
}
