import type { LegacyAllocation } from '#/data/queryapi/records'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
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
  /** Its address: what was written waits under it while the worker looks for a docket. */
  page: string
  /** Of the timesheet that is corrected. */
  timesheetId?: number
  /** Those at the server into which it goes, when it has no place of its own there yet. */
  findTaken?: () => Promise<readonly number[]>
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
  /** Their names, for whoever writes it for others. */
  workers?: readonly string[]
  /** Category and view. */
  analytics: readonly [category: string, view: string]
  /** Gives whether it was taken, and tells the user why not. */
  submit: (
    timesheet: SubmittedTimesheet,
    draft: string,
    first: TimesheetValues,
    /** The moment of the first try, by the servers' clock. */
    triedAt: number,
  ) => Promise<{ success?: boolean } | undefined>
  /** Where it leads from here, when not back. */
  onClose?: () => void
  /** What was written is not wanted any more. */
  onGiveUp: () => void
}
