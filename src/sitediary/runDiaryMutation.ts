import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { type MutationResult, runMutation } from '#/data/dashboard/runMutation'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { inThisSession } from '#/state/session'
import { type DiaryAnswer, refreshSiteDiary } from './refreshSiteDiary'
import type { SiteDiaryIdentifier } from './siteDiaryIdentifier'

interface Delivery {
  siteDiaryIdentifier: SiteDiaryIdentifier
  /** Tells from the diary whether the server has done it, when only its answer was lost. */
  hasArrived: (now: DiaryAnswer) => boolean
  /** Servers that take write keys carry it out once under this name. */
  name?: string
}

const PATIENCE_MS = 10_000
const patience = () => new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE_MS))

/** For a change that was not made. */
export const whyNotSent = (error?: string): string | undefined =>
  OfflineStore.isOffline ? t('offline.menuHint') : error

/**
 * A diary is written with a connection, or not at all: then the supervisor is told so in words of theirs. A success
 * without data was found in the diary, which the device then knows as it is.
 */
export async function runDiaryMutation<Data, Variables extends OperationVariables>(
  mutation: TypedDocumentNode<Data, Variables>,
  variables: Variables,
  { siteDiaryIdentifier, hasArrived, name }: Delivery,
): Promise<MutationResult<Data>> {
  const here = inThisSession()
  const result = await here(runMutation(mutation, { variables, context: { writeKey: name } }))
  if (result.success) return result
  const now =
    !OfflineStore.isOffline && (await here(Promise.race([refreshSiteDiary(siteDiaryIdentifier), patience()])))
  if (now && hasArrived(now)) return { success: true }
  return { ...result, error: whyNotSent(result.error) }
}
