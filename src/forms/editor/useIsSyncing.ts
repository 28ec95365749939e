import { useReactiveVar } from '@apollo/client/react'
import { useState } from 'react'
import { queueVersion } from '#/offline/queue/queueVersion'
import { OfflineStore } from '#/offline/OfflineStore'
import { repairOf } from '../results/repairOf'

/** Whether the failed change that the user puts right is on its way to the server again. */
export function useIsSyncing(savedId: string): boolean {
  useReactiveVar(queueVersion)
  const [repair] = useState(() => repairOf(savedId))
  const change = repair && OfflineStore.findOfflineOperation(repair.queueId)
  return !!change && change.getSnapshot().matches('syncing')
}
