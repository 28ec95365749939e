/*
 * Lays out the editable parts of one timesheet, from the header fields and hours down to the
 * comments and signatures. `TimesheetEditForm` puts the header fields before `TimesheetSections`,
 * which can also stand by itself. No state is held here: the sections get the record and the
 * results of the checks as props, and break minutes and comments are written back through the
 * record functions under the timesheet's id. `TimesheetSections` is wrapped in `observer`, so a
 * change to a MobX observable that it reads while rendering makes it render again.
 */
import { observer } from 'mobx-react-lite'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { Divider } from '#/components/kit/Divider'
import { SignOffSignatures } from '#/components/signature/SignOffSignatures'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { TimesheetHours } from '../cards/Overview'
import { needsDetailedBreak, setBreakMinutes } from '../record/breaks'
import { setTimesheetComments } from '../record/edits'
import { getAssetIds } from '../record/overlaps'
import { TimesheetActivitiesSection } from './activities/TimesheetActivitiesSection'
import { AssetTimeSection } from './assets/AssetTimeSection'
import { BreakCard } from './BreakCard'
import { CapturedDocketCard } from './dockets/CapturedDocketCard'
import { DigitalDocketCard } from './dockets/DigitalDocketCard'
import { TimesheetAllowancesSection } from './TimesheetAllowancesSection'
import { TimesheetComments } from './TimesheetComments'
import { TimesheetHeaderFields } from './TimesheetHeaderFields'
import type { TimesheetChecks } from './useTimesheetChecks'
import './TimesheetEditForm.css'

/**
 * Both flags default to false in `TimesheetSections`: a plain form lets the entries be changed and
 * shows the break card unless the entries need breaks with times. `TimesheetEditForm` hands the
 * whole set on unchanged.
 */
interface TimesheetSectionsProps {
  timesheet: TimesheetFragment
  /** From `useTimesheetChecks`. */
  checks: TimesheetChecks
  /** The entries come from tracking. */
  readOnlyActivityTimes?: boolean
  /** The minutes of the break come from tracking too. */
  hideBreakMinutes?: boolean
  /** Lets the worker choose another day. */
  onDateChange?: (date: string) => void
}

/**
 * A timesheet to be changed. Each change is written into the record in the cache at once, and sent by nobody but the
 * page: `useEditing` is its way back.
 */
export const TimesheetEditForm = (props: TimesheetSectionsProps) => (
  <>
    <TimesheetHeaderFields timesheet={props.timesheet} />
    <TimesheetSections {...props} />
  </>
)

/** All but the place and the task, which the shift of an allocation tells. */
export const TimesheetSections = observer(function TimesheetSections({
  timesheet,
  checks,
  readOnlyActivityTimes = false,
  hideBreakMinutes = false,
  onDateChange,
}: TimesheetSectionsProps) {
  // The allocation is optional. Without one, or without a team on it, the asset section gets
  // `undefined` for its recommendations, and the activities get an empty list of order activities.
  const { id, site, trackingAllocation: allocation } = timesheet
  // The same entries decide whether the break card is shown and go to `setBreakMinutes`, so both
  // work from one view of the record. The card and the timed breaks exclude each other: once
  // `needsDetailedBreak` holds, the card is gone and the activity list shows breaks of its own.
  const entries = timesheet.activities ?? []
  return (
    <>
      <TimesheetHours timesheet={timesheet} onDateChange={onDateChange} />
      <TimesheetActivitiesSection
        timesheet={timesheet}
        checks={checks}
        projectId={site?.project?.id}
        orderActivityIds={orderActivityIds(timesheet)}
        readOnly={readOnlyActivityTimes}
      />
      <Divider className="timesheet-divider" />
      <AssetTimeSection
        timesheet={timesheet}
        assetTimeValidationIssues={checks.assetTimeValidationIssues}
        recommendedAssetIds={allocation?.team ? getAssetIds(allocation.team) : undefined}
      />
      {!hideBreakMinutes && !needsDetailedBreak(entries) && (
        <BreakCard
          breakMinutes={timesheet.breakMinutes}
          invalidBreakTime={checks.invalidBreakTime}
          onSelect={(minutes) => setBreakMinutes(id, entries, minutes)}
        />
      )}
      {AppStore.settingIsTrue(PlatformSettingKey.showAllowances) && (
        <TimesheetAllowancesSection timesheet={timesheet} />
      )}
      <Divider className="timesheet-divider" />
      <DigitalDocketCard
        timesheetId={id}
        digitalDocket={timesheet.digitalDocket}
        clientId={site?.client?.clientId}
      />
      <CapturedDocketCard timesheetId={id} docket={timesheet.capturedDocket} />
      <Divider className="timesheet-divider" />
      <TimesheetComments value={timesheet.comments} onChange={(text) => setTimesheetComments(id, text)} />
      <SignOffSignatures signed={timesheet} />
    </>
  )
})

/**
 * `flatMap` drops the gaps: an edge without a node, an activity or an id yields an empty array,
 * which adds nothing. Edges with the ids "a", none and "b" give ["a", "b"]. Duplicates stay in.
 */
const orderActivityIds = ({ trackingAllocation }: TimesheetFragment): string[] =>
  (trackingAllocation?.order?.orderActivities?.edges ?? []).flatMap(({ node }) => node?.activity?.id ?? [])
