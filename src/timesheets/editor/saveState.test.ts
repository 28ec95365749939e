/*
 * Checks when a timesheet can be saved and submitted, by laying a few changed flags over one valid
 * state.
 */
import { expect, it } from 'vitest'
import { getTimesheetSaveState } from './saveState'

const valid = {
  isCheckedIn: false,
  hasError: false,
  hasUpdates: false,
  hasInvalidActivities: false,
  hasInvalidAssetTimes: false,
  isSubmitted: false,
}

// Each row ends with canSave and canSubmit. Wrong activity times block both unless the worker is
// checked in; wrong asset times block even then, but no longer once hasError is set.
it.each([
  ['untouched', {}, false, true],
  ['changed', { hasUpdates: true }, true, true],
  ['submitted and untouched', { isSubmitted: true }, false, false],
  ['submitted and changed', { isSubmitted: true, hasUpdates: true }, true, true],
  ['with wrong times', { hasUpdates: true, hasInvalidActivities: true }, false, false],
  ['with wrong times that were tracked', { isCheckedIn: true, hasInvalidActivities: true }, true, true],
  ['with wrong times of an asset', { isCheckedIn: true, hasInvalidAssetTimes: true }, false, false],
  ['refused, and still wrong', { hasError: true, hasInvalidAssetTimes: true }, true, true],
])('a timesheet that is %s', (_state, changes, canSave, canSubmit) => {
  expect(getTimesheetSaveState({ ...valid, ...changes })).toEqual({ canSave, canSubmit })
})
