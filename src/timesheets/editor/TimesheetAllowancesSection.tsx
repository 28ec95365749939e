import type { TimesheetFragment } from '#/data/dashboard/documents'
import { AllowancePicker } from '../pickers/AllowancePicker'
import { setTimesheetAllowances } from '../record/edits'

interface TimesheetAllowancesSectionProps {
  timesheet: Pick<TimesheetFragment, 'id' | 'allowances'>
}

/** The allowances of a timesheet that is being edited. */
export const TimesheetAllowancesSection = ({
  timesheet: { id, allowances },
}: TimesheetAllowancesSectionProps) => (
  <AllowancePicker allowances={allowances ?? []} onSave={(chosen) => setTimesheetAllowances(id, chosen)} />
)
