import type { TimesheetValues } from './timesheetValues'

type Change = Partial<TimesheetValues>

/** What each part of the form gets. */
export interface FormPart {
  values: TimesheetValues
  /** A function is given what stands there by then. */
  change: (changes: Change | ((now: TimesheetValues) => Change)) => void
}
