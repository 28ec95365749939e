import type { LegacyAllocation } from '#/data/queryapi/records'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import type { RoutePattern } from '#/state/navigation/routes'
import type { SubmittedTimesheet, TimesheetValues } from './timesheetValues'

type Change = Partial<TimesheetValues>

/** What each part of the form gets. */
export interface FormPart {
  values: TimesheetValues
  /** A function is given what stands there by then. */
  change: (changes: Change | ((now: TimesheetValues) => Change)) => void
  track: (label: string) => void
}

export interface OpenFormProps extends Omit<FormPart, 'track'> {
  /** What it began with. */
  first: TimesheetValues
  /** Names the form that was opened. */
  draft: string
  /** Its route: what was written waits under it while the worker looks for a docket. */
  name: RoutePattern
  /** Of the timesheet that is corrected. */
  timesheetId?: number
  /** Settles whom and what it is about, and its day. */
  orderId?: EntityId
  /** Several orders do so. */
  isOfManyOrders?: boolean
  /** The shift of one worker. */
  allocation?: LegacyAllocation
  /** The check-in and the check-out are its times. */
  isCheckOut?: boolean
  /** Whose it is, when not the user's own. */
  userIds?: readonly EntityId[]
  /** Category and view. */
  analytics: readonly [category: string, view: string]
  /** Gives whether it was taken, and tells the user why not. */
  submit: (
    timesheet: SubmittedTimesheet,
    draft: string,
    first: TimesheetValues,
  ) => Promise<{ success?: boolean } | undefined>
  /** Where it leads from here, when not back. */
  onClose?: () => void
}
