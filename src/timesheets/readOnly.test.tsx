/*
 * Checks when a timesheet is locked against changes, and when it still counts as waiting for the
 * worker's own signature. The hooks for connection and failed operations are mocked and read two
 * variables, which each row of the first table may change before the hook is rendered. The second
 * table calls a plain function and needs none of that.
 */
import { renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { AppStore } from '#/state/stores/AppStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import * as hooks from '#/foundation/hooks'
import * as queue from '#/offline/queue/useOfflineOperationErrors'
import { isPendingSubmissionByUser } from './submission/isPendingSubmissionByUser'
import { useTimesheetReadOnly } from './readOnly'

// Vitest hoists these calls above the imports, so the hook under test gets the mocked modules too.
// Their functions return nothing useful until `beforeEach` gives them an implementation.
vi.mock('#/foundation/hooks')
vi.mock('#/offline/queue/useOfflineOperationErrors')

const me = { userId: 11, fullName: 'Mia Torres' }
const sam = { userId: 12, fullName: 'Sam Okafor' }
/**
 * Pending and made by user 11, who is also the signed-in user, so without further fields it can be
 * changed. The given fields come last and override these.
 */
const timesheet = (fields: object) =>
  ({
    __typename: 'Timesheet',
    id: '1',
    statusV2: 'PENDING_SUBMISSION',
    createdBy: me,
    ...fields,
  }) as TimesheetFragment

/**
 * The mocks read these when they are called, not when they are set up, so `prepare` can still
 * change them.
 */
let isOffline: boolean
let hasFailed: boolean
beforeEach(() => {
  isOffline = hasFailed = false
  AppStore.user = { user_id: 11 } as SessionUser
  vi.mocked(hooks.useOffline).mockImplementation(() => ({ offline: isOffline }))
  vi.mocked(queue.useOfflineOperationErrors).mockImplementation(() => ({
    offlineErrors: null,
    failedOperation: hasFailed ? { operationName: 'x', variables: {} } : null,
  }))
})
afterEach(() => AppStore.logoutClear())

// Columns: what the case is, the fields of the timesheet, what to prepare, and the expected
// `readonly` and name. The row with a failed operation was also changed by Sam: it shows that a
// failure is looked at before the lock. A name is expected only where the reason is a string,
// since the hook looks it up by that reason.
it.each<[string, object, () => unknown, ReturnType<typeof useTimesheetReadOnly>['readonly'], string | null]>([
  ['the worker’s own', {}, () => {}, false, null],
  ['one that a supervisor changed last', { modifiedBy: sam }, () => {}, 'updatedByOther', 'Sam Okafor'],
  ['one that a supervisor made', { createdBy: sam }, () => {}, 'updatedByOther', 'Sam Okafor'],
  ['one that could not be sent', { modifiedBy: sam }, () => (hasFailed = true), false, null],
  ['any without a connection', {}, () => (isOffline = true), true, null],
  [
    'any without a connection, where that works',
    {},
    () => {
      // Being offline would give true by itself. With the flag on, the hook goes on to the later
      // rules, and as none of them applies to this timesheet the result is false.
      isOffline = true
      vi.spyOn(FeatureFlags.daily_log_offline_timesheets, 'isEnabled').mockReturnValue(true)
    },
    false,
    null,
  ],
  ['an approved one', { isApproved: true }, () => {}, true, null],
  [
    'one in a diary that the client has signed',
    { siteDiary: { isClientApproved: true, createdBy: sam } },
    () => {},
    'approvedOnSiteDiary',
    'Sam Okafor',
  ],
  ['a submitted one', { completedAt: '2024-05-01' }, () => {}, false, null],
  [
    'a submitted one, where that is final',
    { completedAt: '2024-05-01' },
    () => (AppStore.platformSettings = { mobile_timesheet_edit_until_approved: '0' }),
    true,
    null,
  ],
])('says whether %s can be changed', (_which, fields, prepare, readonly, modifiedByOther) => {
  // Has to come before the rendering, because the hook works out its result from the flags and the
  // store while it renders.
  prepare()
  const { result } = renderHook(() => useTimesheetReadOnly(timesheet(fields)))
  expect(result.current).toMatchObject({ readonly, modifiedByOther })
})

// The rows expected to be false each differ from the first in one field, so each shows one
// condition by itself: who changed it, who made it, its status, its type.
it.each<[object, boolean]>([
  [{}, true],
  [{ modifiedBy: me }, true],
  [{ modifiedBy: sam }, false],
  [{ createdBy: sam }, false],
  [{ statusV2: 'STARTED' }, false],
  [{ __typename: 'TrackingAllocation' }, false],
])('leaves to the worker’s signature what nobody else has touched: %o', (fields, expected) =>
  expect(isPendingSubmissionByUser(timesheet(fields), 11)).toBe(expected),
)
