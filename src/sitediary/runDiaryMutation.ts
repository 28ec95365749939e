import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { type MutationResult, runMutation } from '#/data/dashboard/runMutation'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { inThisSession } from '#/state/session'

/** A diary is written with a connection, or not at all: then the supervisor is told so in words of theirs. */
export async function runDiaryMutation<Data, Variables extends OperationVariables>(
  mutation: TypedDocumentNode<Data, Variables>,
  variables: Variables,
): Promise<MutationResult<Data>> {
  const here = inThisSession()
  const result = await here(runMutation(mutation, { variables }))
  return result.success || !OfflineStore.isOffline ? result : { ...result, error: t('offline.menuHint') }
}
