import { useQuery } from '@apollo/client/react'
import { getSupervisorTimesheetById } from '#/data/dashboard/documents'

/** A timesheet as its supervisor has it on screen: with what was changed and not saved yet. */
export const useSupervisorTimesheet = (id: string) =>
  useQuery(getSupervisorTimesheetById, { variables: { id }, fetchPolicy: 'cache-only' }).data
    ?.supervisorTimesheet
