import { alertCircleOutline } from 'ionicons/icons'
import { openGlobalDialog } from '#/components/kit/openGlobalDialog'
import { tellOtherWork } from '#/data/queryapi/otherWork'
import type {
  AddTimesheetInput,
  SupervisorTimesheetFragment,
  SupervisorTrackingAllocationFragment,
} from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { isMe } from '#/state/isMe'
import { type AnyTimesheet, toContent } from '#/timesheets/record/fields'
import { withOffsets } from '#/timesheets/record/zones'
import { pairUp } from '#/util/pairUp'
import { findOverlappingRange, type PartialTimeRange, type TimeRange } from '#/util/timeRanges'
import { type DiaryAnswer, readSiteDiary, shownSiteDiary } from './readSiteDiary'
import type { SiteDiaryIdentifier } from './siteDiaryIdentifier'

const rangesOf = ({ activityTimes }: Pick<AddTimesheetInput, 'activityTimes'>): TimeRange[] =>
  (activityTimes ?? []).flatMap((entry) => entry?.timeRange ?? [])
const overlap = (one: readonly TimeRange[], other: readonly PartialTimeRange[]) =>
  one.some((range) => findOverlappingRange(range, other))

/** Whether a timesheet tells of some of these hours. */
export const isInHours = (timesheet: AnyTimesheet, hours: readonly TimeRange[]): boolean =>
  overlap(hours, rangesOf(toContent(timesheet)))

/** Whether its worker was to work in its hours. */
const isShiftOf = (
  timesheet: AddTimesheetInput,
  { worker, shift }: Pick<SupervisorTrackingAllocationFragment, 'worker' | 'shift'>,
) =>
  worker?.workerId === Number(timesheet.workerId) &&
  !!shift &&
  overlap(rangesOf(timesheet), [withOffsets(shift)])

const isOfShift = ({ allocationId }: AddTimesheetInput, id: string | undefined) => !!id && id === allocationId

/** Whether a timesheet is about the same shift, or the same hours of the same worker. */
const tellsOf = (sent: AddTimesheetInput, one: SupervisorTimesheetFragment) =>
  isOfShift(sent, one.trackingAllocation?.id) ||
  (one.worker?.workerId === Number(sent.workerId) && isInHours(one, rangesOf(sent)))

/**
 * The workers who have another timesheet already for the same shift or the same hours: a second one would count them twice.
 * `own` are not meant.
 */
export function findWritten(
  timesheets: readonly AddTimesheetInput[],
  { supervisorTimesheets, supervisorTrackingAllocations }: DiaryAnswer,
  own: (timesheet: SupervisorTimesheetFragment) => boolean,
): string[] {
  const all = supervisorTimesheets?.timesheets ?? []
  const others = all.filter((one) => !own(one))
  // A shift has one timesheet, whatever its date: whoever came after midnight has theirs in the next day’s diary.
  const ofOtherDays = (supervisorTrackingAllocations?.trackingAllocations ?? []).filter(
    ({ timesheetId }) => timesheetId && !all.some((one) => one.timesheetId === timesheetId),
  )
  const workers = timesheets.flatMap((sent) => {
    const written =
      others.find((one) => tellsOf(sent, one)) ??
      ofOtherDays.find((one) => isOfShift(sent, one.id) || isShiftOf(sent, one))
    return written?.worker?.fullName ?? []
  })
  return [...new Set(workers)]
}

/** What tells of the same hours beside what this diary knows of, and `findWritten` sees to. Fails when nobody can tell. */
export function tellHoursElsewhere(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  timesheets: readonly AddTimesheetInput[],
): Promise<string | undefined> {
  const userIds = timesheets.map(({ workerId }) => Number(workerId))
  const datetimeRanges = timesheets.flatMap((timesheet, at) =>
    rangesOf(timesheet).map(({ startAt, endAt }) => ({
      startDatetime: startAt,
      endDatetime: endAt,
      userId: userIds[at],
    })),
  )
  return tellOtherWork({ datetimeRanges, userIds }, async () => {
    const now = await readSiteDiary(siteDiaryIdentifier)
    return [
      ...(now.supervisorTimesheets?.timesheets ?? []),
      ...(now.supervisorTrackingAllocations?.trackingAllocations ?? []),
    ].map(({ timesheetId }) => timesheetId)
  })
}

/** Two supervisors may have saved at the same moment, or one of them by two devices: whoever came later sees it then. */
export function tellWhoHasTwo(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  added: readonly AddTimesheetInput[],
): void {
  const now = shownSiteDiary(siteDiaryIdentifier)
  const mine = (now?.supervisorTimesheets?.timesheets ?? []).filter(({ createdBy }) => isMe(createdBy))
  const own = pairUp(added, mine, tellsOf)
  const twice = now ? findWritten(added, now, (timesheet) => own.includes(timesheet)) : []
  if (twice.length === 0) return
  openGlobalDialog({
    header: t('siteDiary.writtenTwice.header'),
    message: t('siteDiary.writtenTwice.message', twice.join(', ')),
    icon: { icon: alertCircleOutline, color: 'danger' },
    primaryButton: { text: t('Ok') },
  })
}

/** A timesheet that was begun without the schedule, for the shift that its worker has in these hours. */
export function withShift(
  timesheet: AddTimesheetInput,
  { supervisorTrackingAllocations }: DiaryAnswer,
): AddTimesheetInput {
  const shift = supervisorTrackingAllocations?.trackingAllocations?.find(
    (allocation) => !allocation.timesheetId && isShiftOf(timesheet, allocation),
  )
  return { ...timesheet, allocationId: timesheet.allocationId ?? shift?.id }
}
