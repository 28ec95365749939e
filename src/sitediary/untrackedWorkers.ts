import { useReactiveVar } from '@apollo/client/react'
import { useEffect } from 'react'
import { sessionVar } from '#/util/sessionVar'
import type { SiteDiaryData } from './useSiteDiary'

type Crew = Pick<SiteDiaryData, 'linkedTimesheets' | 'trackingAllocations'>

/** The shifts to which none of the timesheets belongs. */
export const allocationsWithout = (
  timesheets: SiteDiaryData['linkedTimesheets'],
  allocations: SiteDiaryData['trackingAllocations'],
) =>
  allocations.filter(
    ({ timesheetId }) =>
      !timesheetId || !timesheets.some((timesheet) => timesheet.timesheetId === timesheetId),
  )

/** The scheduled workers of whom the diary has no timesheet. */
export const untrackedAllocations = ({ linkedTimesheets, trackingAllocations }: Crew) =>
  allocationsWithout(linkedTimesheets, trackingAllocations)

/** Those of whom there is none at all: a second one would count their hours twice. */
export const allocationsToWrite = (data: SiteDiaryData) =>
  allocationsWithout([...data.linkedTimesheets, ...data.unlinkedTimesheets], data.trackingAllocations)

/** For which number of them the notice was put away. */
const dismissedFor = sessionVar<number | null>(null)

export const resetUntrackedWorkersBanner = (): void => void dismissedFor(null)

/** The notice about them can be put away, and comes back when their number changes. */
export function useUntrackedWorkers(crew: Crew) {
  const allocations = untrackedAllocations(crew)
  const count = allocations.length
  const dismissed = useReactiveVar(dismissedFor)
  useEffect(() => {
    if (dismissedFor() !== count) dismissedFor(null)
  }, [count])
  return {
    count,
    untrackedAllocations: allocations,
    showBanner: count > 0 && dismissed !== count,
    onDismissBanner: () => void dismissedFor(count),
  }
}
