import type { TypedDocumentNode } from '@apollo/client'
import { writeAllocationStatus } from './answerMutations'
import {
  type AllocationStatusFragment,
  confirmDailyLogTrackingAllocation,
  declineDailyLogTrackingAllocation,
} from '#/data/dashboard/documents'
import { runMutation, type SaveResult } from '#/data/dashboard/runMutation'

/** Takes the allocation's name in the cache. Without a connection the answer is queued, which is a success too. */
const answerWith =
  (mutation: TypedDocumentNode<unknown, { id: string | number }>, status: AllocationStatusFragment) =>
  async (allocation: string): Promise<SaveResult> => {
    const { success, error, isKept } = await runMutation(mutation, {
      variables: { id: allocation },
      context: { fragmentSnapshot: { fragmentName: 'allocationStatus', fragment: status } },
    })
    if (success || isKept) writeAllocationStatus(allocation, status)
    return { success, error, isKept }
  }

export const confirmTrackingAllocation = answerWith(confirmDailyLogTrackingAllocation, {
  __typename: 'AllocationStatus',
  id: '2',
  name: 'confirmed',
  color: '#7AC74F',
})

export const declineTrackingAllocation = answerWith(declineDailyLogTrackingAllocation, {
  __typename: 'AllocationStatus',
  id: '3',
  name: 'declined',
  color: '#C9302C',
})
