import { getSupervisorSiteDiary, type GetSupervisorSiteDiaryQuery } from '#/data/dashboard/documents'
import { AppStore } from '#/state/stores/AppStore'
import { getSiteDiaryQueryVariables, type SiteDiaryIdentifier } from './siteDiaryIdentifier'

/** A diary with its timesheets and crew. */
export type DiaryAnswer = GetSupervisorSiteDiaryQuery

/** The diary as the server has it now; without an answer what is shown stays. */
export async function refreshSiteDiary(
  siteDiaryIdentifier: SiteDiaryIdentifier,
): Promise<DiaryAnswer | undefined> {
  try {
    const { data } = await AppStore.graphClient!.query({
      query: getSupervisorSiteDiary,
      variables: getSiteDiaryQueryVariables(siteDiaryIdentifier),
      fetchPolicy: 'network-only',
    })
    return data
  } catch (error) {
    console.error('[gt]: Unable to read a site diary again:', error)
    return undefined
  }
}
