import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { arrivedFrom } from '#/data/queryapi/writes/timesheets'
import { tryReading } from '#/data/reading'
import { OfflineStore } from '#/offline/OfflineStore'
import { inThisSession } from '#/state/session'
import { MessageService } from '#/util/MessageService'
import { mayStandBesideOthers } from '../../sending/otherWork'
import { createTimesheet } from '../form/createTimesheet'
import { toRanges } from '../form/overlaps'
import type { SubmittedTimesheet } from '../form/timesheetValues'

/** One timesheet for each of them. Somebody else may have written down their day as well. */
export async function writeForCrew(
  timesheet: SubmittedTimesheet,
  draft: string,
  userIds: readonly EntityId[],
) {
  const here = inThisSession()
  if (!OfflineStore.isOffline) {
    const { submitted_date, activities, utcOffset } = timesheet
    const datetimeRanges = toRanges({ date: submitted_date!, activities })
    const hours = { datetimeRanges, userIds: userIds.map(Number), utcOffset }
    const isMeant = await here(tryReading(mayStandBesideOthers(hours, () => arrivedFrom(draft))))
    if (!isMeant.success) MessageService.addMessage({ text: isMeant.error, variant: 'error' })
    if (!isMeant.success || !isMeant.data) return { success: false }
  }
  return here(createTimesheet(timesheet, draft, userIds))
}
