import { getSupervisorTimesheetById } from '#/data/dashboard/documents'
import { useKnownAnswer } from '#/data/dashboard/useCachedQuery'

/** A timesheet as its supervisor has it on screen: with what was changed and not saved yet. */
export const useSupervisorTimesheet = (id: string) =>
  useKnownAnswer(getSupervisorTimesheetById, { id })?.supervisorTimesheet
