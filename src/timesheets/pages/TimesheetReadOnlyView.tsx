import { observer } from 'mobx-react-lite'
import { Divider } from '#/components/kit/Divider'
import {
  AllowancesSummaryCard,
  BreakSummaryCard,
  TimesheetSummaryCard,
} from '#/components/kit/TimesheetSummaryCard'
import { SignOffSignatures } from '#/components/signature/SignOffSignatures'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { TimesheetHours } from '../cards/Overview'
import { TimesheetActivitiesSection } from '../editor/activities/TimesheetActivitiesSection'
import { AssetTimeSection } from '../editor/assets/AssetTimeSection'
import { CapturedDocketCard } from '../editor/dockets/CapturedDocketCard'
import { DigitalDocketCard } from '../editor/dockets/DigitalDocketCard'
import { TimesheetComments } from '../editor/TimesheetComments'
import { completedBreaks } from '../record/entries'

/** A timesheet that this worker can't change, or can't any more. */
export const TimesheetReadOnlyView = observer(function TimesheetReadOnlyView({
  timesheet,
}: {
  timesheet: TimesheetFragment
}) {
  const { id, activities, allowances, breakMinutes, comments, digitalDocket, capturedDocket } = timesheet
  const hasMinutesOnly = breakMinutes !== null && completedBreaks(activities ?? []).length === 0
  return (
    <>
      <TimesheetSummaryCard timesheet={timesheet} />
      <TimesheetHours timesheet={timesheet} />
      <Divider />
      <TimesheetActivitiesSection readOnly timesheet={timesheet} />
      <AssetTimeSection readOnly timesheet={timesheet} />
      {hasMinutesOnly && <BreakSummaryCard breakMinutes={breakMinutes} />}
      {AppStore.settingIsTrue(PlatformSettingKey.showAllowances) && (
        <AllowancesSummaryCard allowances={allowances} />
      )}
      {digitalDocket && <DigitalDocketCard readonly timesheetId={id} digitalDocket={digitalDocket} />}
      {capturedDocket && <CapturedDocketCard readonly timesheetId={id} docket={capturedDocket} />}
      {comments && <TimesheetComments value={comments} />}
      <SignOffSignatures signed={timesheet} />
    </>
  )
})
