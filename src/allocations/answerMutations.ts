import type { DocumentNode } from '@apollo/client'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { formatFullDate } from '#/util/dateFormatters'
import { t } from '#/foundation/texts/translator'
import { findGraphOperationService } from '#/offline/queue/lookups'
import { cacheId, cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  type AllocationStatusFragment,
  confirmDailyLogTrackingAllocation,
  declineDailyLogTrackingAllocation,
  fragments,
  getTrackingAllocationById,
  type TrackingAllocationFragment,
} from '#/data/dashboard/documents'
import type { MutationService, MutationServices } from '#/data/dashboard/mutationServices'
import { serverIdOf } from '#/data/dashboard/serverIds'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'

const readAllocation = (id: string) =>
  dashboardCache().readFragment({
    id,
    fragment: fragments.trackingAllocation,
    fragmentName: 'trackingAllocation',
  })

/** Confirm and decline differ only in their document, in the status that they give and in what the worker reads. */
const answerToAllocation = (
  mutation: DocumentNode,
  status: AllocationStatusFragment,
  titleKey:
    'offline.mutationTitle.confirmTrackingAllocation' | 'offline.mutationTitle.declineTrackingAllocation',
): MutationService<TrackingAllocationFragment> => ({
  type: 'update',
  record: 'TrackingAllocation',
  serverId: 'trackingAllocationId',
  ownFields: ['status'],
  getCacheId: ({ variables }, context) => String(context.cacheId ?? variables.id),
  request: async ({ cacheId: id, operation }) => ({
    mutation,
    variables: { id: serverIdOf(id, operation.variables) },
  }),
  apply({ cacheId: allocation }) {
    const id = cacheId('AllocationStatus', status.id)
    dashboardCache().writeFragment({ id, fragment: fragments.allocationStatus, data: status })
    writeCacheFields(allocation, { status: { __ref: id } })
  },
  /** Only the server knows the former status. */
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
        thing: t('Allocation'),
      },
      onManualRetry() {
        findGraphOperationService(id)?.send({ type: 'SYNC' })
        RouteStore.push('/allocations-two/:id', { id: cacheKey(id) })
      },
    }
  },
})

export const allocationMutations: Pick<
  MutationServices,
  'confirmDailyLogTrackingAllocation' | 'declineDailyLogTrackingAllocation'
> = {
  confirmDailyLogTrackingAllocation: answerToAllocation(
    confirmDailyLogTrackingAllocation,
    { __typename: 'AllocationStatus', id: '2', name: 'confirmed', color: '#7AC74F' },
    'offline.mutationTitle.confirmTrackingAllocation',
  ),
  declineDailyLogTrackingAllocation: answerToAllocation(
    declineDailyLogTrackingAllocation,
    { __typename: 'AllocationStatus', id: '3', name: 'declined', color: '#C9302C' },
    'offline.mutationTitle.declineTrackingAllocation',
  ),
}
