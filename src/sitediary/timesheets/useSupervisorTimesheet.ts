import { useQuery } from '@apollo/client/react'
import { useEffect, useRef, useState } from 'react'
import { protectRecord } from '#/data/dashboard/cache/ownChanges'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  fragments,
  getSupervisorTimesheetById,
  type SupervisorTimesheetFragment,
} from '#/data/dashboard/documents'
import { differs } from '#/timesheets/record/restoreTimesheet'
import { evictTimesheet } from '#/timesheets/record/timesheet'
import { timesheetZone, withOffsets } from '#/timesheets/record/zones'
import { isLocalOnlyId } from '#/util/localIds'

const read = (id: string) =>
  dashboardCache().readQuery({ query: getSupervisorTimesheetById, variables: { id } })?.supervisorTimesheet

export const useIsOnDevice = (id: string): boolean =>
  !!useQuery(getSupervisorTimesheetById, { variables: { id }, fetchPolicy: 'cache-only' }).data
    ?.supervisorTimesheet

/** Gives back what a supervisor can change; the rest may have become another for other reasons. */
function restore(before: SupervisorTimesheetFragment): void {
  const zone = timesheetZone(before.id)
  dashboardCache().writeFragment({
    id: cacheId('Timesheet', before.id),
    fragment: fragments.supervisorTimesheetContent,
    fragmentName: 'supervisorTimesheetContent',
    overwrite: true,
    data: {
      ...before,
      activities: before.activities?.map((entry) => withOffsets(entry, zone)) ?? null,
      assetTimes: before.assetTimes?.map((time) => withOffsets(time, zone)) ?? null,
    },
  })
}

/**
 * A timesheet that a supervisor changes in place. No answer of the server touches it meanwhile, and who leaves it unsaved
 * leaves it as it was; one that only this device knows is gone then.
 */
export function useSupervisorTimesheet(id: string) {
  const { data } = useQuery(getSupervisorTimesheetById, { variables: { id }, fetchPolicy: 'cache-only' })
  const current = data?.supervisorTimesheet
  const [before] = useState(current)
  // It stays on screen while its page slides away.
  const [timesheet, setTimesheet] = useState(current)
  if (current && current !== timesheet) setTimesheet(current)

  const release = useRef(() => {})
  useEffect(() => {
    release.current = protectRecord(cacheId('Timesheet', id))
    return () => release.current()
  }, [id])

  return {
    timesheet,
    isLocal: isLocalOnlyId(id),
    /** As of this moment. */
    isChanged: () => !!before && differs(before, read(id) ?? before),
    hasChanges: !!before && !!timesheet && differs(before, timesheet),
    discard() {
      release.current()
      if (isLocalOnlyId(id)) evictTimesheet(id)
      else if (before) restore(before)
    },
    /** The server has it: its answers count again. */
    settle: () => release.current(),
    read: () => read(id),
  }
}
