import type { SiteDiarySectionsFragment, SupervisorTimesheetFragment } from '#/data/dashboard/documents'
import { whileSessionLasts } from '#/state/session'
import { shownSiteDiary } from './readSiteDiary'
import { saveSiteDiary } from './saveSiteDiary'
import type { SiteDiaryIdentifier } from './siteDiaryIdentifier'

type Diary = Pick<SiteDiarySectionsFragment, 'id' | 'status' | 'modifiedAt'>
type Timesheet = Pick<SupervisorTimesheetFragment, 'id' | 'siteDiaryId' | 'createdAt'>

const instant = (time: string | null) => Date.parse(time ?? '')

/**
 * The timesheets that belong into a diary without anybody putting them there: all of the day until it is begun, then the
 * ones that were made after its last change. Those that were there before were left out on purpose.
 */
export function timesheetsToLink(
  diary: Diary | null | undefined,
  timesheets: readonly Timesheet[],
): string[] {
  if (diary?.status === 'SUBMITTED' || diary?.status === 'APPROVED') return []
  const isStarted = !!diary?.id && diary.status !== 'NOT_STARTED'
  return timesheets
    .filter(({ siteDiaryId }) => !siteDiaryId)
    .filter(({ createdAt }) => !isStarted || instant(createdAt) > instant(diary.modifiedAt))
    .map(({ id }) => id)
}

/** For a page that shows what the server has just told. True when there were some, and the server has put them in. */
export async function linkNewTimesheets(siteDiaryIdentifier: SiteDiaryIdentifier): Promise<boolean> {
  const newest = shownSiteDiary(siteDiaryIdentifier)
  if (!newest) return false
  const { supervisorSiteDiary: diary, supervisorTimesheets } = newest
  const linkTimesheets = timesheetsToLink(diary, supervisorTimesheets?.timesheets ?? [])
  if (linkTimesheets.length === 0) return false
  const result = await whileSessionLasts(() =>
    saveSiteDiary(siteDiaryIdentifier, { linkTimesheets }, { newest }),
  )
  return !!result?.success
}
