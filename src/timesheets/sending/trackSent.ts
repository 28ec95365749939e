import { DateTime } from 'luxon'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { AddTimesheetInput, UpdateTimesheetInput } from '#/data/dashboard/documents'

export type TimesheetInput = AddTimesheetInput & UpdateTimesheetInput

/** The entries don't begin at the check-in, or don't end at the check-out. */
export function hasMismatchingTimes({
  checkedInAt,
  checkout,
  activityTimes,
}: Partial<TimesheetInput>): boolean {
  if (!activityTimes) return false
  const ranges = activityTimes.flatMap(({ timeRange }) => timeRange ?? [])
  const byTime = (texts: string[]) =>
    texts.sort((a, b) => DateTime.fromISO(a).toMillis() - DateTime.fromISO(b).toMillis())
  const first = byTime(ranges.map(({ startAt }) => startAt))[0]
  const last = byTime(ranges.map(({ endAt }) => endAt)).at(-1)
  return (!!checkedInAt && checkedInAt !== first) || (!!checkout && checkout.checkedOutAt !== last)
}

/** Tells the analytics of a timesheet that the server took. */
export function trackSent(action: 'New' | 'Edit', data: unknown, sent: TimesheetInput): void {
  const { submit: _submit, ...input } = sent
  const isTold = FeatureFlags.debug_groundtally_timesheet_mutation.isEnabled()
  const properties = isTold ? { 'Mutation Input': input, 'Mutation Response': data } : undefined
  LegacyAnalytics.track('Timesheet', action, 'Success', properties)
  if (!hasMismatchingTimes(action === 'New' ? input : { ...input, checkedInAt: undefined })) return
  // Whom and what the worker signed for is nobody else's business: ids and times only.
  const { allocationId, checkedInAt, checkout, activityTimes } = input
  LegacyAnalytics.track('Timesheet', action, 'Mismatching times', {
    'Mutation Input': { allocationId, checkedInAt, checkedOutAt: checkout?.checkedOutAt, activityTimes },
  })
}
