import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { getSupervisorSiteDiary, type GetSupervisorSiteDiaryQuery } from '#/data/dashboard/documents'
import { readAnew } from '#/data/dashboard/readAnew'
import { getSiteDiaryQueryVariables, type SiteDiaryIdentifier } from './siteDiaryIdentifier'

/** A diary with its timesheets and crew. */
export type DiaryAnswer = GetSupervisorSiteDiaryQuery

/** As the server has it now. */
export const readSiteDiary = (siteDiaryIdentifier: SiteDiaryIdentifier): Promise<DiaryAnswer> =>
  readAnew(getSupervisorSiteDiary, getSiteDiaryQueryVariables(siteDiaryIdentifier))

/** As the device knows it, and its pages show it. */
export const shownSiteDiary = (siteDiaryIdentifier: SiteDiaryIdentifier): DiaryAnswer | null =>
  dashboardCache().readQuery({
    query: getSupervisorSiteDiary,
    variables: getSiteDiaryQueryVariables(siteDiaryIdentifier),
  })
