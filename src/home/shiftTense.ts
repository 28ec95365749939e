import { isCheckInStillOpen, isTooEarlyToCheckIn } from '#/allocations/checkInWindow'

/** Where a shift stands towards its check-in. */
export function shiftTense(
  startAt: string | undefined,
  endAt: string | undefined,
): 'future' | 'live' | 'past' {
  if (isTooEarlyToCheckIn(startAt)) return 'future'
  return isCheckInStillOpen(endAt) ? 'live' : 'past'
}
