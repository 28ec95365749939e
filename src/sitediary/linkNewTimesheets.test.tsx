/*
 * Runs one shared list of timesheets through timesheetsToLink for a diary in each status, and
 * checks the ids that come back.
 */
import { expect, test } from 'vitest'
import { timesheetsToLink } from './linkNewTimesheets'

const timesheets = [
  { id: 'linked', siteDiaryId: 'd', createdAt: '2024-05-01T11:00:00+10:00' },
  { id: 'left out', siteDiaryId: null, createdAt: '2024-05-01T09:00:00+10:00' },
  // In another offset: later than the change, though its text is smaller.
  { id: 'new', siteDiaryId: null, createdAt: '2024-05-01T01:00:00Z' },
  { id: 'of unknown age', siteDiaryId: null, createdAt: null },
]

// The change at 10:00+10:00 is midnight in UTC, so 'new' at 01:00Z is later; a null createdAt
// parses to NaN, which fails the comparison.
test.each([
  ['NOT_STARTED', null, ['left out', 'new', 'of unknown age']],
  ['PENDING_SUBMISSION', '2024-05-01T10:00:00+10:00', ['new']],
  ['SUBMITTED', '2024-05-01T10:00:00+10:00', []],
  ['APPROVED', '2024-05-01T10:00:00+10:00', []],
] as const)('a diary that is %s takes the timesheets that nobody left out', (status, modifiedAt, ids) => {
  expect(timesheetsToLink({ id: 'd', status, modifiedAt }, timesheets)).toEqual(ids)
})
