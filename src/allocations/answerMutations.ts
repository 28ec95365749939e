import type { DocumentNode } from '@apollo/client'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { formatFullDate } from '#/util/dateFormatters'
import { t } from '#/foundation/texts/translator'
import { findGraphOperationService, queuedChanges } from '#/offline/queue/lookups'
import type { QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { cacheId, cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  type AllocationStatusFragment,
  confirmDailyLogTrackingAllocation,
  declineDailyLogTrackingAllocation,
  fragments,
  getTrackingAllocationById,
} from '#/data/dashboard/documents'
import type { MutationService } from '#/data/dashboard/mutationServices'
import { patchRecord } from '#/data/dashboard/patchRecord'

const readAllocation = (id: string) =>
  dashboardCache().readFragment({
    id,
    fragment: fragments.trackingAllocation,
    fragmentName: 'trackingAllocation',
  })

/** Gives an allocation, by its name in the cache, another status. */
export function writeAllocationStatus(allocation: string, status: AllocationStatusFragment): void {
  const id = cacheId('AllocationStatus', status.id)
  dashboardCache().writeFragment({ id, fragment: fragments.allocationStatus, data: status })
  patchRecord(allocation, { status: { __ref: id } })
}

function apply({ cacheId: allocation, fragmentSnapshot }: QueuedGraphOperation): void {
  if (fragmentSnapshot)
    writeAllocationStatus(allocation, fragmentSnapshot.fragment as AllocationStatusFragment)
}

/** Confirm and decline differ only in their document and in what the worker reads. */
const answerToAllocation = (
  mutation: DocumentNode,
  titleKey:
    'offline.mutationTitle.confirmTrackingAllocation' | 'offline.mutationTitle.declineTrackingAllocation',
): MutationService => ({
  type: 'update',
  mutation,
  getCacheId: ({ variables }, context) => String(context.cacheId ?? variables.id),
  variables: (change) => ({
    id: readAllocation(change.cacheId)?.trackingAllocationId ?? cacheKey(change.cacheId),
  }),
  apply,
  onSuccess(_data, change) {
    const last = queuedChanges().graphOperationServices.findLast(
      (other) => other.getSnapshot().context.cacheId === change.cacheId,
    )
    // The worker may have thought better of it since.
    if (last?.getSnapshot().context.queueId === change.queueId) apply(change)
  },
  /** The change remembers the chosen status, not the former one: only the server knows that. */
  async undo({ cacheId: allocation }) {
    await AppStore.graphClient?.query({
      query: getTrackingAllocationById,
      variables: { id: cacheKey(allocation) },
      fetchPolicy: 'network-only',
    })
  },
  /** The last choice counts. */
  squashGraphOperationMachines: (later) => later,
  makeErrorProperties(id) {
    const startAt = readAllocation(id)?.shift?.startAt
    return {
      errorDisplay: {
        title: t(titleKey, startAt ? formatFullDate(startAt) : ''),
        message: t('offline.banner.failed.message.reviewItem', t('Allocation')),
      },
      onManualRetry() {
        findGraphOperationService(id)?.send({ type: 'SYNC' })
        RouteStore.push('/allocations-two/:id', { id: cacheKey(id) })
      },
    }
  },
})

export const allocationMutations: readonly MutationService[] = [
  answerToAllocation(confirmDailyLogTrackingAllocation, 'offline.mutationTitle.confirmTrackingAllocation'),
  answerToAllocation(declineDailyLogTrackingAllocation, 'offline.mutationTitle.declineTrackingAllocation'),
]
