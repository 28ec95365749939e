import { getSigningState } from '#/data/dashboard/documents'
import { useKnown } from '#/data/dashboard/useCachedQuery'
import { pendingIn } from './pendingTimesheets'

/** Whether any day that the device knows has a timesheet that waits for the worker's signature. */
export const useHasPendingTimesheets = (): boolean =>
  useKnown(getSigningState, {}, (days) => pendingIn(days).length > 0)
