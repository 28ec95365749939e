/*
 * Prepares the timesheet that a supervisor fills in for somebody else, either for a chosen worker
 * and role or from a scheduled allocation. Both ways first look for one that was begun earlier and
 * hand that back unchanged. Otherwise a blank one is filled with what is known and goes through
 * keep, which writes it into the dashboard cache and notes it as begun.
 */
import { DateTime } from 'luxon'
import { encodeGlobalId } from '#/util/globalId'
import { makeLocalOnlyId, randomLocalNumber } from '#/util/localIds'
import { makeLabour } from '#/timesheets/record/entries'
import { emptyTimesheet } from '#/timesheets/creation/creation'
import { getDefaultActivity } from '#/timesheets/creation/defaultActivity'
import { findNew, noteBeginning } from '#/timesheets/editing'
import { wholeAssetTime } from '#/timesheets/record/edits'
import { readSupervisedTimesheet, setEditOf, withStoredAllocation } from '#/timesheets/record/timesheet'
import { setTimesheetZone, withOffsets } from '#/timesheets/record/zones'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  fragments,
  type SupervisorTimesheetFragment,
  type SupervisorWorkerFragment,
  type SupervisorWorkerRoleFragment,
} from '#/data/dashboard/documents'

/** A timesheet that a supervisor writes for somebody; it lives in the cache until it is saved. */
const blankSiteDiaryTimesheet = (date: string): SupervisorTimesheetFragment => ({
  ...emptyTimesheet(makeLocalOnlyId(), date),
  timesheetId: randomLocalNumber(),
  statusV2: 'PENDING_SUBMISSION',
  isProcessed: false,
  trackingAllocation: null,
  worker: null,
  siteDiaryId: null,
  createdAt: null,
})

/** Its editor finds it under its id. */
function keep(timesheet: SupervisorTimesheetFragment): SupervisorTimesheetFragment {
  const { id } = timesheet
  // What is written is the data that withStoredAllocation passes to the callback, not the
  // timesheet as it came in.
  withStoredAllocation(timesheet, (data) =>
    dashboardCache().writeFragment({
      id: cacheId('Timesheet', id),
      fragment: fragments.supervisorTimesheet,
      fragmentName: 'supervisorTimesheet',
      data,
    }),
  )
  // Follows the write, so that whoever looks the id up from here on finds the fragment in the
  // cache.
  setEditOf(id, id)
  noteBeginning(id)
  return timesheet
}

/** One that the supervisor has begun and left. */
function findBegun(isMeant: (timesheet: SupervisorTimesheetFragment) => boolean) {
  const read = (id: unknown) => readSupervisedTimesheet(String(id))
  const begun = findNew(({ id }) => {
    const timesheet = read(id)
    // One without a worker is passed over before isMeant is asked, which is what allows the
    // worker! in createLocalSiteDiaryTimesheet.
    return !!timesheet?.worker && isMeant(timesheet)
  })
  return begun ? read(begun) : null
}

interface ForWorker {
  worker: Pick<SupervisorWorkerFragment, 'workerId' | 'fullName' | 'avatarUrl'>
  date: string
  workerRole: Omit<SupervisorWorkerRoleFragment, '__typename'>
  /** That of the site, where it is known. */
  zone?: string
}

/** For a worker whom the supervisor has chosen: what was begun, or a blank one. */
export function createLocalSiteDiaryTimesheet({
  worker,
  date,
  workerRole,
  zone,
}: ForWorker): SupervisorTimesheetFragment {
  // Day, worker and role must all agree, so the same worker in another role gets a timesheet of
  // their own. One begun from an allocation does not count here.
  const begun = findBegun(
    (timesheet) =>
      timesheet.date === date &&
      !timesheet.trackingAllocation &&
      timesheet.worker!.workerId === worker.workerId &&
      timesheet.workerRole?.workerRoleId === workerRole.workerRoleId,
  )
  if (begun) return begun
  const timesheet = keep({
    ...blankSiteDiaryTimesheet(date),
    worker: { __typename: 'WorkerV2', id: encodeGlobalId('WorkerV2', worker.workerId)!, ...worker },
    workerRole: { __typename: 'WorkerRole', ...workerRole },
  })
  // Goes by the id, so it has to come after keep. One that was found again has returned above and
  // keeps the zone it has.
  if (zone) setTimesheetZone(timesheet.id, zone)
  return timesheet
}

interface FromAllocation {
  projectId?: string | null
  orderId?: number | null
  /** The allocation's global id. */
  trackingAllocationId: string
}

/** For a scheduled worker without a timesheet: what was begun, or the whole shift, with the asset that came along. */
export function createLocalTimesheetFromAllocation({
  projectId,
  orderId,
  trackingAllocationId,
}: FromAllocation): SupervisorTimesheetFragment {
  // The allocation's id is enough to recognise it; neither day nor role is compared.
  const begun = findBegun(({ trackingAllocation }) => trackingAllocation?.id === trackingAllocationId)
  if (begun) return begun
  const allocation = dashboardCache().readFragment({
    id: cacheId('TrackingAllocation', trackingAllocationId),
    fragment: fragments.supervisorTrackingAllocation,
    fragmentName: 'supervisorTrackingAllocation',
  })
  // The shift gives the day, the times and the role, so without it there is nothing to begin with
  // and the caller gets an exception.
  if (!allocation?.shift) throw new Error('Could not find allocation')
  const { shift, asset, worker } = allocation
  // The day is that of the start: a shift from 22:00 on 1 May to 06:00 on 2 May, in luxon's
  // default zone, belongs to 1 May.
  const timesheet = blankSiteDiaryTimesheet(DateTime.fromISO(shift.startAt).toISODate()!)
  const activity = getDefaultActivity({ projectId, orderId }) ?? null
  const { startAt, endAt } = withOffsets(shift)
  // One labour entry spans the whole shift, with null for the activity where there is no default.
  return keep({
    ...timesheet,
    trackingAllocation: allocation,
    worker,
    workerRole: shift.workerRole,
    activities: [makeLabour(startAt, endAt, activity)],
    assetTimes: asset ? [wholeAssetTime(asset)] : [],
  })
}
