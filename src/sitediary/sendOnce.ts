import {
  getSupervisorSiteDiary,
  saveSiteDiary,
  type SaveSiteDiaryMutation,
  type SupervisorSaveSiteDiaryInput,
} from '#/data/dashboard/documents'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import type { MutationResult } from '#/data/dashboard/runMutation'
import { OfflineStore } from '#/offline/OfflineStore'
import { inThisSession } from '#/state/session'
import { hasArrived, inPlaceOf, isRepeatable, type Leftover, leftoverOf } from './arrived'
import { type DiaryAnswer, refreshSiteDiary } from './refreshSiteDiary'
import { runDiaryMutation, whyNotSent } from './runDiaryMutation'
import { getSiteDiaryQueryVariables, type SiteDiaryIdentifier } from './siteDiaryIdentifier'

/** What a form remembers of its save until that has succeeded. */
export interface Draft {
  /** Nobody knows yet whether the server has it. */
  unanswered?: {
    name: string
    content: string
    input: SupervisorSaveSiteDiaryInput
    /** The diary as it was known then. */
    before: DiaryAnswer | null
  }
  leftover?: Leftover
}

/** Where the phone is changes from one try to the next. */
const contentOf = (input: SupervisorSaveSiteDiaryInput) =>
  JSON.stringify(input, (name, value: unknown) => (name === 'coordinates' ? undefined : value))

/**
 * Sends a save whose answer may be lost on its way back. Whether it has arrived is then read from the diary, at once or
 * before the next try, so that neither the same save nor a corrected one leaves a second record.
 */
export async function sendOnce(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  wanted: SupervisorSaveSiteDiaryInput,
  draft: Draft,
): Promise<MutationResult<SaveSiteDiaryMutation>> {
  const here = inThisSession()
  const content = contentOf(wanted)
  const { unanswered } = draft
  const isRepeated = unanswered?.content === content
  let before = dashboardCache().readQuery({
    query: getSupervisorSiteDiary,
    variables: getSiteDiaryQueryVariables(siteDiaryIdentifier),
  })
  if (unanswered) {
    const now = await here(refreshSiteDiary(siteDiaryIdentifier))
    if (!now) return { success: false, error: whyNotSent() }
    const isThere = hasArrived(unanswered.input, unanswered.before, now)
    if (isThere && isRepeated) {
      Object.assign(draft, { unanswered: undefined, leftover: undefined })
      return { success: true }
    }
    if (isThere) draft.leftover = leftoverOf(unanswered.input, unanswered.before, now)
    before = now
  }
  const input = draft.leftover ? inPlaceOf(draft.leftover, wanted) : wanted
  const name = isRepeated ? unanswered.name : crypto.randomUUID()
  draft.unanswered = { name, content, input, before }
  const send = () =>
    runDiaryMutation(
      saveSiteDiary,
      { siteDiaryIdentifier, input },
      { siteDiaryIdentifier, name, hasArrived: (now) => hasArrived(input, before, now) },
    )
  let result = await here(send())
  if (!result.success && !OfflineStore.isOffline && isRepeatable(input)) result = await here(send())
  if (result.success) Object.assign(draft, { unanswered: undefined, leftover: undefined })
  return result
}
