import type { SiteDiarySectionsFragment, SupervisorTimesheetFragment } from '#/data/dashboard/documents'
import { tryReading } from '#/data/reading/reading'
import { whileSessionLasts } from '#/state/session'
import { type DiaryAnswer, readSiteDiary, shownSiteDiary } from './readSiteDiary'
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

const newIn = (answer: DiaryAnswer | null) =>
  timesheetsToLink(answer?.supervisorSiteDiary, answer?.supervisorTimesheets?.timesheets ?? [])

/** For a page that shows what the server has just told. True when there were some, and the server has put them in. */
export async function linkNewTimesheets(siteDiaryIdentifier: SiteDiaryIdentifier): Promise<boolean> {
  if (newIn(shownSiteDiary(siteDiaryIdentifier)).length === 0) return false
  const result = await whileSessionLasts(async (here) => {
    // What is shown may have been long on its way: nobody has asked for this, and signatures given since would be taken back.
    const newest = await here(tryReading(readSiteDiary(siteDiaryIdentifier)))
    const linkTimesheets = newest.success ? newIn(newest.data) : []
    if (!newest.success || linkTimesheets.length === 0) return undefined
    return here(saveSiteDiary(siteDiaryIdentifier, { linkTimesheets }, { newest: newest.data }))
  })
  return !!result?.success
}
