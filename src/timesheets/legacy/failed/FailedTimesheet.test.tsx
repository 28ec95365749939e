/*
 * Renders the page of a refused timesheet with a made-up record, sets the day, saves, and looks at
 * what would be sent. It checks that the shift's order and allocation go along while the day is
 * the same, and are dropped once it differs.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import type { DatePickerInputProps } from '#/components/classic/inputs/datepicker/DatePickerInput'
import { repairNewTimesheet } from '#/data/queryapi/offline/repairTimesheet'
import { AppStore } from '#/state/stores/AppStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import { FailedTimesheet } from './FailedTimesheet'

const named = (id: number) => ({ id, name: `Name ${id}` })
/**
 * Its order and allocation are what the two cases look for in the payload.
 */
const record = {
  id: 1_798_800_000_001,
  user: { id: 11, full_name: 'Mia Torres' },
  order: { id: 4101 },
  allocation: { id: 40 },
  submitted_date: '2024-05-06',
  client: named(301),
  project: named(501),
  task: named(251),
  assets: [],
  allowances: [],
  timesheet_activities: [
    { id: 5, activity: named(101), start_time: '2024-05-06T08:00:00', end_time: '2024-05-06T12:00:00' },
  ],
  digital_dockets: [],
}
vi.mock('#/offline/queue/useFailedOperation', () => ({
  useFailedOperation: () => ({ operation: { action: 'timesheetCreate' }, record }),
}))
// Only the sending is replaced. The page also takes isNewTimesheet and findTaken from this module,
// and they stay real. The answer has no 'taken', so repairWritten returns it without opening a
// correction.
vi.mock('#/data/queryapi/offline/repairTimesheet', async (original) => ({
  ...(await original<object>()),
  repairNewTimesheet: vi.fn(async () => ({ success: false })),
}))

// The calendar shows its months in a browser only.
vi.mock('#/components/classic/inputs/datepicker/DatePickerInput', () => ({
  DatePickerInput: ({ date, isDisabled, onDateChange }: DatePickerInputProps) => (
    <input
      aria-label="date"
      value={date!}
      disabled={isDisabled}
      onChange={({ target }) => onDateChange(target.value)}
    />
  ),
}))

test.each([
  ['2024-05-06', { allocation: { id: 40 }, order: { id: 4101 } }],
  ['2024-05-07', { allocation: undefined, order: undefined }],
])('a refused timesheet of a shift can be corrected, also its day: %s', async (date, sent) => {
  // The same id as the record's user, so the hours are the worker's own.
  AppStore.user = { user_id: 11, fullName: 'Mia Torres' } as unknown as SessionUser
  const match = { path: '/timesheet/failed/:dead_letter_queue_id', params: { dead_letter_queue_id: '1' } }
  render(<FailedTimesheet {...({ match } as Parameters<typeof FailedTimesheet>[0])} />)
  const field = await screen.findByLabelText('date')
  expect([screen.queryByText('Name 301'), field]).toEqual([
    expect.anything(),
    expect.objectContaining({ disabled: false }),
  ])
  // In the first case this is the day that the field already shows, so the form keeps its values.
  fireEvent.change(field, { target: { value: date } })
  fireEvent.click(screen.getByText('Save'))
  await vi.waitFor(() => expect(repairNewTimesheet).toHaveBeenCalled())
  expect(vi.mocked(repairNewTimesheet).mock.lastCall![0]).toMatchObject({ submitted_date: date, ...sent })
  cleanup()
  // The next case waits for a call of the same mock, and one left over from this case would end
  // that wait at once.
  vi.mocked(repairNewTimesheet).mockClear()
})
