import type { LegacyAllocation } from '#/data/queryapi/records'
import type { TimesheetPayload } from '#/data/queryapi/writes/payloads'
import { createTimesheets } from '#/data/queryapi/writes/timesheets'
import { tryReading } from '#/data/reading'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { inThisSession } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import { MessageService } from '#/util/MessageService'
import { isAtWork } from '../isAtWork'

interface Shift extends Pick<LegacyAllocation, 'id' | 'check_in_time' | 'check_out_time'> {
  user: { full_name: string } | null
}

interface CrewSending {
  /** Names the page on which they were written. */
  draft: string
  /** The shifts as the server has them now. */
  readShifts(): Promise<readonly (Shift | undefined)[]>
  /** Hears of those that have arrived, also when the others have not. */
  onTaken?(taken: readonly TimesheetPayload[]): void
}

/**
 * Sends what a supervisor has written for the crew; true when all of it is out. The server takes no hours of somebody who
 * is still at work, and none that come with them: these stay behind, and the supervisor reads whose they are.
 */
export async function sendCrewTimesheets(
  timesheets: readonly TimesheetPayload[],
  { draft, readShifts, onTaken }: CrewSending,
): Promise<boolean> {
  const here = inThisSession()
  const atWork = new Map<number, string | undefined>()
  if (!OfflineStore.isOffline) {
    const newest = await here(tryReading(readShifts()))
    if (!newest.success) {
      MessageService.addMessage({ text: newest.error, variant: 'error' })
      return false
    }
    for (const shift of newest.data) if (shift && isAtWork(shift)) atWork.set(shift.id, shift.user?.full_name)
  }
  const mustWait = ({ allocation }: TimesheetPayload) => atWork.has(Number(allocation?.id))
  const ready = timesheets.filter((timesheet) => !mustWait(timesheet))
  if (ready.length > 0) {
    const answer = await here(createTimesheets(ready, draft, onTaken))
    if (answer.success !== true) return false
  }
  const waiting = timesheets.filter(mustWait)
  if (waiting.length === 0) return true
  const names = waiting.map(({ allocation }) => atWork.get(Number(allocation?.id))).join(', ')
  await here(DialogStore.open({ rawBody: t('allocations.crewAtWork', names) }))
  return false
}
