import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  fragments,
  type SaveSiteDiaryMutation,
  type SiteDiarySectionsFragment,
  type SupervisorSaveSiteDiaryInput,
} from '#/data/dashboard/documents'
import type { SaveResult } from '#/data/dashboard/runMutation'
import { notSent, type Reading, tryReading } from '#/data/reading/reading'
import { sendOnce } from '#/data/writing/sendOnce'
import { t } from '#/foundation/texts/translator'
import { askAtNextChance } from '#/offline/nextChance'
import { OfflineStore } from '#/offline/OfflineStore'
import { inThisSession, whileSessionLasts } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import { isMeantBesideOthers } from '#/timesheets/sending/otherWork'
import { localNowWithZone } from '#/util/dates'
import { signedMeanwhile, signersOf } from './diaryContent'
import { diaryWrite } from './diaryWrite'
import { type DiaryAnswer, readSiteDiary, shownSiteDiary } from './readSiteDiary'
import type { Change } from './sectionChange'
import { isMissing } from './sections'
import type { SiteDiaryIdentifier } from './siteDiaryIdentifier'
import { tellHoursElsewhere } from './writtenHours'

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

/** Who has signed a diary, as its pages show it. */
export function shownSigners(siteDiaryIdentifier: SiteDiaryIdentifier): string[] {
  const shown = shownSiteDiary(siteDiaryIdentifier)
  return shown ? signersOf(shown) : []
}

/**
 * The diary as it is by now, for who is about to change it. Signatures are taken back only when they say so, unless they have
 * `known` of them when they opened their page.
 */
export async function lookBeforeSaving(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  known: readonly string[] = [],
): Promise<Reading<DiaryAnswer>> {
  const here = inThisSession()
  const newest = await here(tryReading(readSiteDiary(siteDiaryIdentifier)))
  const signers = newest.success ? signersOf(newest.data) : []
  if (signers.every((signer) => known.includes(signer))) return newest
  const error = signedMeanwhile(signers)
  const isMeant = DialogStore.open({
    title: 'siteDiary.signedMeanwhile.title',
    rawBody: error,
    hint: 'siteDiary.signedMeanwhile.takenBack',
    OKButton: 'siteDiary.save',
    hasCancel: true,
    keepOpen: true,
  })
  // Others go on while somebody is asked.
  return (await here(isMeant)) ? lookBeforeSaving(siteDiaryIdentifier, signers) : notSent(error)
}

export interface Saving extends Omit<Change, 'input'> {
  /** By an id that never repeats: a form that may be sent again gives the same each time. */
  draft?: string
  /** For `lookBeforeSaving`. */
  known?: readonly string[]
  /** For who has looked already. */
  newest?: DiaryAnswer
}

/**
 * Saves one section of a diary. The device shows a change only once the server has it: at once by `show`, and then as the
 * server itself tells it, with its totals and the addresses of new pictures. Without `show` the caller waits for that.
 */
export async function saveSiteDiary(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  input: SupervisorSaveSiteDiaryInput,
  { show, over, draft = crypto.randomUUID(), known, newest }: Saving = {},
): Promise<SaveResult> {
  const here = inThisSession()
  // Ahead of the look: it takes a while, and others go on meanwhile.
  if (input.addTimesheets?.length) {
    const told = await here(tryReading(tellHoursElsewhere(siteDiaryIdentifier, input.addTimesheets)))
    if (!told.success) return { ...told, error: whyNotSaved(told.error) }
    if (told.data && !(await here(isMeantBesideOthers(told.data))))
      return notSent(t('siteDiary.writtenTwice.header'))
  }
  const look: Reading<DiaryAnswer> = newest
    ? { success: true, data: newest }
    : await here(lookBeforeSaving(siteDiaryIdentifier, known))
  if (!look.success) return { ...look, error: whyNotSaved(look.error) }
  // Who fills in a form anew has seen what has arrived: only what is still on its way is the same. A change that is made over
  // a record looks at it before it goes out again: others may have gone on since.
  const isStored = !isMissing(input, look.data)
  const sending = { draft, isStored, isQuiet: true, looksFirst: !!over }
  const seen = { newest: look.data, signers: signersOf(look.data) }
  const { success, error, data, isUnanswered } = await here(
    sendOnce(diaryWrite, { siteDiaryIdentifier, input, over, seen }, sending),
  )
  const saved = data?.supervisorSaveSiteDiary
  if (!success || !saved) return { success, error: whyNotSaved(error), isUnanswered }
  writeSiteDiaryFields(saved.id, (diary) => ({ ...reopened(), ...show?.(diary, saved) }))
  const refreshed = showNewest(siteDiaryIdentifier)
  if (!show) await here(refreshed)
  return { success }
}

/** What can't be read at once is at the next chance: who doesn't see what they have saved would do it again. */
export const showNewest = (siteDiaryIdentifier: SiteDiaryIdentifier): Promise<void> =>
  whileSessionLasts(async (here) => {
    const newest = await here(tryReading(readSiteDiary(siteDiaryIdentifier)))
    if (newest.success) return
    askAtNextChance(() =>
      whileSessionLasts(async () => {
        here()
        await here(readSiteDiary(siteDiaryIdentifier))
      }),
    )
  })
