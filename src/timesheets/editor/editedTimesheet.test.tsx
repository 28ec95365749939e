/*
 * Checks that the kept state of a timesheet is written again when the window regains focus, and
 * removed when editing ends. The code under test does not wait for its storage, so each look at
 * the result is repeated until it holds.
 */
import { expect, it, vi } from 'vitest'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { storageService } from '#/offline/storageService'
import { beginEditing, endEditing } from './editedTimesheet'

vi.mock('#/data/dashboard/recentRecords')

it('keeps what can be undone on the device although a tab that was opened meanwhile has cleared it away', async () => {
  const kept = () => storageService.getItem('timesheet_before_edit')
  beginEditing({ id: '7' } as TimesheetFragment, '/timesheet/7')
  await vi.waitFor(async () => expect(await kept()).toBeTruthy())
  await storageService.removeItem('timesheet_before_edit')
  window.dispatchEvent(new Event('focus'))
  await vi.waitFor(async () => expect(await kept()).toMatchObject({ path: '/timesheet/7' }))
  endEditing()
  await vi.waitFor(async () => expect(await kept()).toBeFalsy())
})
