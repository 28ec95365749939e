import { useQuery } from '@apollo/client/react'
import { getInProgressTimesheetById } from '#/data/dashboard/documents'
import { useTimesheetReadOnly } from './readOnly'

/** The timesheet that is being made or edited, as its editor shows it. */
export function useInProgressTimesheet(id: string) {
  const { data } = useQuery(getInProgressTimesheetById, { variables: { id }, fetchPolicy: 'cache-only' })
  const timesheet = data?.inProgressTimesheet
  return { data: timesheet, ...useTimesheetReadOnly(timesheet, id) }
}
