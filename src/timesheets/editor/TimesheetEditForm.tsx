import { IonLabel, IonListHeader } from '@ionic/react'
import { minutesToHours } from '#/util/timeRanges'
import { SignOffSignatures } from '#/components/signature/SignOffSignatures'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { TimesheetOverview } from '../cards/Overview'
import { setTimesheetComments } from '../record/edits'
import { TimesheetComments } from './TimesheetComments'
import { TimesheetHeaderFields } from './TimesheetHeaderFields'
import type { TimesheetChecks } from './useTimesheetChecks'

export interface TimesheetSectionsProps {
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

interface TimesheetEditFormProps extends TimesheetSectionsProps {
  /** A heading above it all. */
  title?: string
}

/**
 * A timesheet to be changed. Each change is written into the record in the cache at once, and sent by nobody but the
 * page: `useEditing` is its way back.
 */
export const TimesheetEditForm = ({ title, ...sections }: TimesheetEditFormProps) => (
  <>
    {title && (
      <IonListHeader className="section-header">
        <IonLabel>{title}</IonLabel>
      </IonListHeader>
    )}
    <TimesheetHeaderFields timesheet={sections.timesheet} />
    <TimesheetSections {...sections} />
  </>
)

/** All but the place and the task, which the shift of an allocation tells. */
export function TimesheetSections({ timesheet, onDateChange }: TimesheetSectionsProps) {
  const { id, comments } = timesheet
  return (
    <>
      <TimesheetOverview
        date={timesheet.date}
        startAt={timesheet.startAt}
        endAt={timesheet.endAt}
        workHours={timesheet.payableHours ?? 0}
        breakHours={minutesToHours(timesheet.breakMinutes ?? 0)}
        onDateChange={onDateChange}
      />
      <TimesheetComments value={comments} onChange={(text) => setTimesheetComments(id, text)} />
      <SignOffSignatures
        userName={timesheet.signatureName}
        userSignature={timesheet.signature}
        clientName={timesheet.clientSignatureName}
        clientSignature={timesheet.clientSignature}
      />
    </>
  )
}
