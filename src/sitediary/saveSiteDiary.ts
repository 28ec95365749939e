import { AppStore } from '#/state/stores/AppStore'
import { inThisSession } from '#/state/session'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  fragments,
  getSupervisorSiteDiary,
  saveSiteDiary as saveMutation,
  type SaveSiteDiaryMutation,
  type SiteDiarySectionsFragment,
  type SupervisorSaveSiteDiaryInput,
} from '#/data/dashboard/documents'
import type { MutationResult } from '#/data/dashboard/runMutation'
import { localNowWithZone } from '#/util/dates'
import { runDiaryMutation } from './runDiaryMutation'
import { getSiteDiaryQueryVariables, type SiteDiaryIdentifier } from './siteDiaryIdentifier'

type Sections = Partial<Omit<SiteDiarySectionsFragment, '__typename' | 'id'>>
export type SavedSiteDiary = NonNullable<SaveSiteDiaryMutation['supervisorSaveSiteDiary']>
/** What a save changes in the diary as the device knows it: whole records, with their type names. */
export type ShowSaved = (diary: SiteDiarySectionsFragment, saved: SavedSiteDiary) => Sections

/** Changes a diary on the device only; one that it does not know stays unknown. */
export function writeSiteDiaryFields(
  siteDiaryId: string,
  change: (diary: SiteDiarySectionsFragment) => Sections,
): void {
  dashboardCache().updateFragment(
    {
      id: cacheId('SiteDiary', siteDiaryId),
      fragment: fragments.siteDiarySections,
      fragmentName: 'siteDiarySections',
      overwrite: true,
    },
    (diary) => diary && { ...diary, ...change(diary) },
  )
}

/** Any change starts a diary, and one that was signed has to be signed anew. */
const reopened = (): Sections => ({
  status: 'PENDING_SUBMISSION',
  modifiedAt: localNowWithZone()[0],
  submittedAt: null,
  submittedBy: null,
  supervisorSignature: null,
  supervisorSignatureName: null,
  clientSignature: null,
  clientSignatureName: null,
})

/** The diary as the server has it now; what is shown stays when there is no answer. */
export const refreshSiteDiary = (siteDiaryIdentifier: SiteDiaryIdentifier): Promise<unknown> =>
  AppStore.graphClient!.query({
    query: getSupervisorSiteDiary,
    variables: getSiteDiaryQueryVariables(siteDiaryIdentifier),
    fetchPolicy: 'network-only',
  }).catch((error: unknown) => console.error('[gt]: Unable to read a site diary again:', error))

/**
 * Saves one section of a diary. The device shows a change only once the server has it: at once by `show`, and then as the
 * server itself tells it, with its totals and the addresses of new pictures. Without `show` the caller waits for that.
 */
export async function saveSiteDiary(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  input: SupervisorSaveSiteDiaryInput,
  show?: ShowSaved,
): Promise<MutationResult<SaveSiteDiaryMutation>> {
  const here = inThisSession()
  const result = await here(runDiaryMutation(saveMutation, { siteDiaryIdentifier, input }))
  const saved = result.data?.supervisorSaveSiteDiary
  if (!result.success || !saved) return { ...result, success: false }
  writeSiteDiaryFields(saved.id, (diary) => ({ ...reopened(), ...show?.(diary, saved) }))
  const refreshed = refreshSiteDiary(siteDiaryIdentifier)
  if (!show) await here(refreshed)
  return result
}
