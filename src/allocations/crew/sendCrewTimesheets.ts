import type { LegacyAllocation } from '#/data/queryapi/records'
import type { TimesheetPayload } from '#/data/queryapi/writes/payloads'
import { arrivedFrom, createTimesheets } from '#/data/queryapi/writes/timesheets'
import { tryReading } from '#/data/reading/reading'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { inThisSession } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import { areMeant } from '#/timesheets/legacy/crew/areMeant'
import { MessageService } from '#/util/MessageService'
import { isAtWork } from '../isAtWork'

interface Shift extends Pick<LegacyAllocation, 'id' | 'check_in_time' | 'check_out_time'> {
  user: { full_name: string } | null
  timesheet: { id: number } | null
}

interface CrewSending {
  /** Names the page on which they were written. */
  draft: string
  /** The shifts as the server has them now. */
  readShifts(): Promise<readonly (Shift | undefined)[]>
  /** Hears of those that have arrived, also when the others have not. */
  onTaken?(taken: readonly TimesheetPayload[]): void
}

/** Why the server would take no timesheet of a shift, by the text that tells so. */
const reasons = {
  'allocations.crewAtWork': isAtWork,
  'allocations.crewWritten': ({ timesheet }: Shift, own: readonly number[]) =>
    !!timesheet?.id && !own.includes(timesheet.id),
}
type Reason = keyof typeof reasons
const allReasons = Object.keys(reasons) as Reason[]

/**
 * Sends what a supervisor has written for the crew; true when all of it is out. The server takes none of them together with
 * one that it refuses: such a one stays behind, and the supervisor reads whose it is.
 */
export async function sendCrewTimesheets(
  timesheets: readonly TimesheetPayload[],
  { draft, readShifts, onTaken }: CrewSending,
): Promise<boolean> {
  const here = inThisSession()
  const kept = new Map<number, { reason: Reason; name: string }>()
  if (!OfflineStore.isOffline) {
    const newest = await here(tryReading(Promise.all([readShifts(), arrivedFrom(draft)])))
    if (!newest.success) {
      MessageService.addMessage({ text: newest.error, variant: 'error' })
      return false
    }
    const [shifts, own] = newest.data
    for (const shift of shifts) {
      const reason = shift && allReasons.find((one) => reasons[one](shift, own))
      if (reason) kept.set(shift.id, { reason, name: shift.user?.full_name ?? '' })
    }
  }
  const whyNot = ({ allocation }: TimesheetPayload) => kept.get(Number(allocation?.id))
  const ready = timesheets.filter((timesheet) => !whyNot(timesheet))
  if (ready.length > 0) {
    if (!(await here(areMeant(ready, draft)))) return false
    const answer = await here(createTimesheets(ready, draft, onTaken))
    if (answer.success !== true) return false
  }
  const waiting = timesheets.flatMap((timesheet) => whyNot(timesheet) ?? [])
  if (waiting.length === 0) return true
  const texts = allReasons.flatMap((reason) => {
    const names = waiting.filter((one) => one.reason === reason).map(({ name }) => name)
    return names.length > 0 ? t(reason, names.join(', ')) : []
  })
  await here(DialogStore.open({ rawBody: texts.join('\n\n') }))
  return false
}
