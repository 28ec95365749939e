import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  fragments,
  type SaveSiteDiaryMutation,
  type SiteDiarySectionsFragment,
  type SupervisorSaveSiteDiaryInput,
} from '#/data/dashboard/documents'
import type { SaveResult } from '#/data/dashboard/runMutation'
import { sendOnce } from '#/data/sendOnce'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { inThisSession } from '#/state/session'
import { localNowWithZone } from '#/util/dates'
import { diaryWrite } from './diaryWrite'
import { refreshSiteDiary } from './refreshSiteDiary'
import type { SiteDiaryIdentifier } from './siteDiaryIdentifier'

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

/** A diary is written with a connection, or not at all: then the supervisor is told so in words of theirs. */
export const whyNotSaved = (error?: string): string | undefined =>
  OfflineStore.isOffline ? t('offline.menuHint') : error

/**
 * Saves one section of a diary. The device shows a change only once the server has it: at once by `show`, and then as the
 * server itself tells it, with its totals and the addresses of new pictures. Without `show` the caller waits for that. A
 * form that may be sent again gives the same `draft` each time, by an id that never repeats.
 */
export async function saveSiteDiary(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  input: SupervisorSaveSiteDiaryInput,
  { show, draft = crypto.randomUUID() }: { show?: ShowSaved; draft?: string } = {},
): Promise<SaveResult> {
  const here = inThisSession()
  // Who fills in a form anew has seen the diary before, with what has arrived.
  const sending = { draft, isStored: true, isQuiet: true, findsOut: true }
  const { success, error, data, isUnanswered } = await here(
    sendOnce(diaryWrite, { siteDiaryIdentifier, input }, sending),
  )
  const saved = data?.supervisorSaveSiteDiary
  // What is refused may no longer fit to the diary: the next try begins from it as it is now.
  if (!success && !isUnanswered && !OfflineStore.isOffline) await here(refreshSiteDiary(siteDiaryIdentifier))
  if (!success || !saved) return { success, error: whyNotSaved(error) }
  writeSiteDiaryFields(saved.id, (diary) => ({ ...reopened(), ...show?.(diary, saved) }))
  const refreshed = refreshSiteDiary(siteDiaryIdentifier)
  if (!show) await here(refreshed)
  return { success }
}
