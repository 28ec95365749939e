import { getTimesheet } from '#/data/queryapi/reads'
import { whyClosed } from '#/data/queryapi/whyClosed'
import type { TimesheetChange } from '#/data/queryapi/writes/payloads'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { tryReading } from '#/data/reading'
import { tellWhyNot } from '#/data/tellWhyNot'
import { t } from '#/foundation/texts/translator'
import { inThisSession } from '#/state/session'
import { valuesOf, type SubmittedTimesheet, type TimesheetValues } from '../form/timesheetValues'
import { getTimesheetUpdate, takeUpTimesheet } from './timesheetUpdate'

interface Correction {
  id: EntityId
  isSupervisor: boolean
  own: SubmittedTimesheet
  /** What stood there before; when nobody knows, all that is not as at the server counts as changed. */
  first?: TimesheetValues
}

/** Sends what a user has changed in a timesheet of the server's, over what others have made of it since. */
export async function correctTimesheet<Answer extends { success: boolean }>(
  { id, isSupervisor, own, first }: Correction,
  send: (update: TimesheetChange) => Promise<Answer>,
) {
  const here = inThisSession()
  const reading = await here(tryReading(getTimesheet.anew(id, isSupervisor)))
  if (!reading.success) return tellWhyNot(reading)
  const newest = reading.data
  const refuse = (error: string) => tellWhyNot({ success: false, error, isUnanswered: false })
  if (!newest) return refuse(t('timesheet.notFound.message'))
  const reason = whyClosed(newest)
  if (reason) return refuse(reason)
  const changed = await here(takeUpTimesheet(own, first ?? valuesOf(newest), newest))
  return here(send(getTimesheetUpdate(changed, newest)))
}
