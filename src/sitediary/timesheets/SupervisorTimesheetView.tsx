/*
 * Shows a timesheet without editing, below a line that says why it is closed. The sections shared
 * with the form are told to be read-only, while breaks and allowances appear as summary cards.
 */
import { ReadOnlyInfoText } from '#/components/kit/ReadOnlyInfoText'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { AllowancesSummaryCard, BreakSummaryCard } from '#/components/kit/TimesheetSummaryCard'
import { TimesheetStatusChip } from '#/components/kit/TimesheetStatusChip'
import type { SupervisorTimesheetFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { TimesheetHours } from '#/timesheets/cards/Overview'
import { TimesheetActivitiesSection } from '#/timesheets/editor/activities/TimesheetActivitiesSection'
import { AssetTimeSection } from '#/timesheets/editor/assets/AssetTimeSection'
import { TimesheetComments } from '#/timesheets/editor/TimesheetComments'
import { isTimesheetApproved } from '../linkedTimesheets'

/** A timesheet that its worker has not finished, or that the office has approved. */
export function SupervisorTimesheetView({ timesheet }: { timesheet: SupervisorTimesheetFragment }) {
  // Null or empty comments leave their section out altogether; when shown, it gets no onChange.
  const { statusV2, comments, breakMinutes } = timesheet
  // Approval is tested first, so a timesheet that is both approved and incomplete reads as
  // approved. Anything not approved is called incomplete, so callers should show this view only in
  // those two cases. The word becomes part of the text key, as in approvedTimesheetInfoText.
  const why = isTimesheetApproved(timesheet) ? 'approved' : 'incomplete'
  return (
    <>
      <ReadOnlyInfoText align="center" infoText={t(`siteDiary.timesheetDetail.${why}TimesheetInfoText`)} />
      <SectionHeader text={t('timesheet.overview.title')} />
      {statusV2 && <TimesheetStatusChip status={statusV2} />}
      <TimesheetHours timesheet={timesheet} />
      <TimesheetActivitiesSection readOnly timesheet={timesheet} />
      <AssetTimeSection readOnly timesheet={timesheet} />
      <BreakSummaryCard breakMinutes={breakMinutes} />
      <AllowancesSummaryCard allowances={timesheet.allowances} />
      {comments && <TimesheetComments value={comments} />}
    </>
  )
}
