import {
  confirmDailyLogTrackingAllocation,
  declineDailyLogTrackingAllocation,
} from '#/data/dashboard/documents'
import { queued, runMutation, type SaveResult } from '#/data/dashboard/runMutation'

/** Both take the allocation's name in the cache. Without a connection the answer is queued, which is a success too. */
export const confirmTrackingAllocation = (allocation: string): Promise<SaveResult> =>
  runMutation(confirmDailyLogTrackingAllocation, { variables: { id: allocation }, sending: queued })

export const declineTrackingAllocation = (allocation: string): Promise<SaveResult> =>
  runMutation(declineDailyLogTrackingAllocation, { variables: { id: allocation }, sending: queued })
