import { getInProgressTimesheetById } from '#/data/dashboard/documents'
import { useKnownAnswer } from '#/data/dashboard/useCachedQuery'
import { useTimesheetReadOnly } from './readOnly'
import { readTimesheet } from './record/timesheet'

/** The timesheet that is being made or edited, as its editor shows it. */
export function useInProgressTimesheet(id: string) {
  const edit = useKnownAnswer(getInProgressTimesheetById, { id })?.inProgressTimesheet
  // An approved one stands as it was approved, whatever its worker had begun to change.
  const timesheet = (edit?.isApproved && readTimesheet(id)) || edit
  return { data: timesheet, ...useTimesheetReadOnly(timesheet, id) }
}
