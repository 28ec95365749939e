import { ReadOnlyInfoText } from '#/components/kit/ReadOnlyInfoText'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { AllowancesSummaryCard, BreakSummaryCard } from '#/components/kit/TimesheetSummaryCard'
import { TimesheetStatusChip } from '#/components/kit/TimesheetStatusChip'
import type { SupervisorTimesheetFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { TimesheetOverview } from '#/timesheets/cards/Overview'
import { TimesheetActivitiesSection } from '#/timesheets/editor/activities/TimesheetActivitiesSection'
import { AssetTimeSection } from '#/timesheets/editor/assets/AssetTimeSection'
import { TimesheetComments } from '#/timesheets/editor/TimesheetComments'
import { minutesToHours } from '#/util/dates'
import { isTimesheetApproved } from '../linkedTimesheets'

/** A timesheet that its worker has not finished, or that the office has approved. */
export function SupervisorTimesheetView({ timesheet }: { timesheet: SupervisorTimesheetFragment }) {
  const { id, date, statusV2, comments, breakMinutes } = timesheet
  const why = isTimesheetApproved(timesheet) ? 'approved' : 'incomplete'
  return (
    <>
      <ReadOnlyInfoText align="center" infoText={t(`siteDiary.timesheetDetail.${why}TimesheetInfoText`)} />
      <SectionHeader text={t('timesheet.overview.title')} />
      {statusV2 && <TimesheetStatusChip status={statusV2} />}
      <TimesheetOverview
        date={date}
        startAt={timesheet.startAt}
        endAt={timesheet.endAt}
        workHours={timesheet.payableHours ?? 0}
        breakHours={minutesToHours(breakMinutes ?? 0)}
      />
      <TimesheetActivitiesSection
        readOnly
        timesheetId={id}
        timesheetDate={date}
        activities={timesheet.activities ?? []}
      />
      <AssetTimeSection readOnly timesheet={timesheet} />
      <BreakSummaryCard breakMinutes={breakMinutes} />
      <AllowancesSummaryCard allowances={timesheet.allowances} />
      {comments && <TimesheetComments value={comments} />}
    </>
  )
}
