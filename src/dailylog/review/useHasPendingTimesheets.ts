import { useQuery } from '@apollo/client/react'
import { getSigningState } from '#/data/dashboard/documents'
import { pendingIn } from './pendingTimesheets'

/** Whether any day that the device knows has a timesheet that waits for the worker's signature. */
export const useHasPendingTimesheets = (): boolean =>
  pendingIn(useQuery(getSigningState, { fetchPolicy: 'cache-only' }).data).length > 0
