/*
 * Lays out the editable sections of a timesheet for its supervisor. It keeps no state of its own:
 * the timesheet comes in as a prop, and breaks and comments are written back through setters that
 * take its id. The diary only adds context, such as the project and recommended assets, so the
 * form also works without one.
 */
import { Divider } from '#/components/kit/Divider'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { TimesheetStatusChip } from '#/components/kit/TimesheetStatusChip'
import { SignOffSignatures } from '#/components/signature/SignOffSignatures'
import type { GetSupervisorSiteDiaryQuery, SupervisorTimesheetFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { TimesheetHours } from '#/timesheets/cards/Overview'
import { TimesheetActivitiesSection } from '#/timesheets/editor/activities/TimesheetActivitiesSection'
import { AssetTimeSection } from '#/timesheets/editor/assets/AssetTimeSection'
import { BreakCard } from '#/timesheets/editor/BreakCard'
import { TimesheetAllowancesSection } from '#/timesheets/editor/TimesheetAllowancesSection'
import { TimesheetComments } from '#/timesheets/editor/TimesheetComments'
import { needsDetailedBreak, setBreakMinutes } from '#/timesheets/record/breaks'
import { setTimesheetComments } from '#/timesheets/record/edits'
import { orderActivityIds } from './orderActivityIds'

interface SupervisorTimesheetFormProps {
  timesheet: SupervisorTimesheetFragment
  /**
   * Hides the status chip for a timesheet that exists only on this device.
   */
  isLocal: boolean
  /** As far as the device knows it. */
  diary: GetSupervisorSiteDiaryQuery | null
}

/** Each change is written into the record on the device; its page sends it, or gives it up. */
export function SupervisorTimesheetForm({ timesheet, isLocal, diary }: SupervisorTimesheetFormProps) {
  const { id, statusV2 } = timesheet
  // Null counts as no activities. The entries also decide whether the simple break card appears:
  // it is left out once needsDetailedBreak says yes.
  const entries = timesheet.activities ?? []
  const siteDiary = diary?.supervisorSiteDiary
  // The source of the recommended assets. Allocations without an asset drop out and repeated ids
  // count once, so ids 4, 4 and a missing one recommend just 4. With no diary the list is empty.
  const assets = diary?.supervisorTrackingAllocations?.trackingAllocations ?? []
  return (
    <>
      <SectionHeader text={t('timesheet.overview.title')} />
      {!isLocal && statusV2 && <TimesheetStatusChip status={statusV2} />}
      <TimesheetHours timesheet={timesheet} />
      <TimesheetActivitiesSection
        timesheet={timesheet}
        projectId={siteDiary?.site?.project?.id}
        orderActivityIds={siteDiary ? orderActivityIds(siteDiary) : undefined}
      />
      {!needsDetailedBreak(entries) && (
        <BreakCard
          breakMinutes={timesheet.breakMinutes}
          onSelect={(minutes) => setBreakMinutes(id, entries, minutes)}
        />
      )}
      <Divider />
      <AssetTimeSection
        timesheet={timesheet}
        recommendedAssetIds={[...new Set(assets.flatMap(({ asset }) => asset?.id ?? []))]}
      />
      <TimesheetAllowancesSection timesheet={timesheet} />
      <TimesheetComments
        value={timesheet.comments}
        onChange={(comments) => setTimesheetComments(id, comments)}
      />
      <SignOffSignatures signed={timesheet} />
    </>
  )
}
