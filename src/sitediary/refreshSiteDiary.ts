import { getSupervisorSiteDiary, type GetSupervisorSiteDiaryQuery } from '#/data/dashboard/documents'
import { readAnew } from '#/data/dashboard/readAnew'
import { getSiteDiaryQueryVariables, type SiteDiaryIdentifier } from './siteDiaryIdentifier'

/** A diary with its timesheets and crew. */
export type DiaryAnswer = GetSupervisorSiteDiaryQuery

export const readSiteDiary = (siteDiaryIdentifier: SiteDiaryIdentifier): Promise<DiaryAnswer> =>
  readAnew(getSupervisorSiteDiary, getSiteDiaryQueryVariables(siteDiaryIdentifier))

/** The diary as the server has it now; without an answer what is shown stays. */
export async function refreshSiteDiary(
  siteDiaryIdentifier: SiteDiaryIdentifier,
): Promise<DiaryAnswer | undefined> {
  try {
    return await readSiteDiary(siteDiaryIdentifier)
  } catch (error) {
    console.error('[gt]: Unable to read a site diary again:', error)
    return undefined
  }
}
