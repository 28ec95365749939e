import { useQuery } from '@apollo/client/react'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { fragments, getSupervisorTimesheetById } from '#/data/dashboard/documents'

/** A timesheet as its supervisor has it on screen: with what was changed and not saved yet. */
export const useSupervisorTimesheet = (id: string) =>
  useQuery(getSupervisorTimesheetById, { variables: { id }, fetchPolicy: 'cache-only' }).data
    ?.supervisorTimesheet

/** The record itself. */
export const readSupervisorTimesheet = (id: string) =>
  dashboardCache().readFragment({
    id: cacheId('Timesheet', id),
    fragment: fragments.supervisorTimesheet,
    fragmentName: 'supervisorTimesheet',
  })
