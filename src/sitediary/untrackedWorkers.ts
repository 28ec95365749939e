import { useReactiveVar } from '@apollo/client/react'
import { useEffect } from 'react'
import { sessionVar } from '#/util/sessionVar'
import type { SiteDiaryData } from './useSiteDiary'

type Crew = Pick<SiteDiaryData, 'unlinkedTimesheets' | 'trackingAllocations'>

/** The scheduled workers of whom the diary has no timesheet. That of a shift can be in the diary of another day. */
export const untrackedAllocations = ({ unlinkedTimesheets, trackingAllocations }: Crew) =>
  trackingAllocations.filter(
    ({ timesheetId }) =>
      !timesheetId || unlinkedTimesheets.some((timesheet) => timesheet.timesheetId === timesheetId),
  )

/** Those of whom there is none at all: a second one would count their hours twice. */
export const allocationsToWrite = ({ trackingAllocations }: Pick<Crew, 'trackingAllocations'>) =>
  trackingAllocations.filter(({ timesheetId }) => !timesheetId)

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
