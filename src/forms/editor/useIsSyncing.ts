import { useReactiveVar } from '@apollo/client/react'
import { OfflineStore } from '#/offline/OfflineStore'
import { queueVersion } from '#/offline/queue/queueVersion'

/** Whether the failed change that is being repaired is on its way to the server again. */
export function useIsSyncing(queueId: string | undefined): boolean {
  useReactiveVar(queueVersion)
  const change = queueId && OfflineStore.findOfflineOperation(queueId)
  return !!change && change.getSnapshot().matches('syncing')
}
