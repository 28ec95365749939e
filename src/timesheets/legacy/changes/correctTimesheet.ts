import { getTimesheet } from '#/data/queryapi/reads'
import { whyClosed } from '#/data/queryapi/whyClosed'
import type { LegacyTimesheet } from '#/data/queryapi/records'
import type { TimesheetChange } from '#/data/queryapi/writes/payloads'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { notSent, type Reading, tryReading } from '#/data/reading/reading'
import { tellWhyNot } from '#/data/writing/tellWhyNot'
import { t } from '#/foundation/texts/translator'
import { isSame } from '#/state/edits'
import { inThisSession } from '#/state/session'
import { toPayload, valuesOf, type SubmittedTimesheet, type TimesheetValues } from '../form/timesheetValues'
import { getTimesheetUpdate, takeUpTimesheet } from './timesheetUpdate'

interface Correction {
  id: EntityId
  isSupervisor: boolean
  own: SubmittedTimesheet
  /** What stood there before; when nobody knows, all that is not as at the server counts as changed. */
  first?: TimesheetValues
}

/** As the server has it now, if it can still be changed. */
async function lookAt({ id, isSupervisor }: Correction): Promise<Reading<LegacyTimesheet>> {
  const reading = await tryReading(getTimesheet.anew(id, isSupervisor))
  if (!reading.success) return reading
  const { data } = reading
  const reason = data ? whyClosed(data) : t('timesheet.notFound.message')
  return data && !reason ? { success: true, data } : notSent(reason!)
}

/** Sends what a user has changed in a timesheet of the server's, over what others have made of it since. */
export async function correctTimesheet<Answer extends { success: boolean }>(
  correction: Correction,
  send: (update: TimesheetChange) => Promise<Answer>,
) {
  const here = inThisSession()
  const { own, first } = correction
  let newest = await here(lookAt(correction))
  while (newest.success) {
    const { data } = newest
    const there = valuesOf(data)
    const changed = await here(takeUpTimesheet(own, first ?? there, data))
    // Whoever is asked whose changes count takes their time, in which somebody may sign the timesheet.
    const hasOthers = !!first && !isSame(toPayload(first), toPayload(there))
    const now = hasOthers ? await here(lookAt(correction)) : newest
    if (now.success && isSame(now.data, data)) return here(send(getTimesheetUpdate(changed, data)))
    newest = now
  }
  return tellWhyNot(newest)
}
