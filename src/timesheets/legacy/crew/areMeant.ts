import { makeOfflineTimesheet } from '#/data/queryapi/offline/timesheetRecords'
import { hoursOf } from '#/data/queryapi/otherWork'
import type { TimesheetPayload } from '#/data/queryapi/writes/payloads'
import { arrivedFrom } from '#/data/queryapi/writes/timesheets'
import { tryReading } from '#/data/reading/reading'
import { OfflineStore } from '#/offline/OfflineStore'
import { inThisSession } from '#/state/session'
import { MessageService } from '#/util/MessageService'
import { mayStandBesideOthers } from '../../sending/otherWork'

/**
 * Somebody else may have written down the workers' day as well: whether their timesheets shall go out nevertheless. Without a
 * connection nobody can tell, and they are looked at again before they leave the device. `draft`: of their form. `known`: the
 * timesheets of which their writer knows.
 */
export async function areMeant(
  timesheets: readonly TimesheetPayload[],
  draft: string,
  known: readonly number[] = [],
): Promise<boolean> {
  if (OfflineStore.isOffline) return true
  const hours = hoursOf(timesheets.map(makeOfflineTimesheet))
  const asking = tryReading(
    mayStandBesideOthers(hours, async () => [...known, ...(await arrivedFrom(draft))]),
  )
  const answer = await inThisSession()(asking)
  if (!answer.success) MessageService.addMessage({ text: answer.error, variant: 'error' })
  return answer.success && answer.data
}
