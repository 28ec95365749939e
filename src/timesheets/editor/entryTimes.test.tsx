/*
 * Checks which day a bare clock time gets in a shift that crosses midnight, for a new break and
 * for an asset's own time. The first test reads the entry that the form hands to validate, the
 * second the change handed to onDetailsChange, so neither has to save anything.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { createDashboardClient } from '#/data/dashboard/client'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { makeLabour } from '../record/entries'
import type { TimesheetEntry } from '../record/entries'
import { TimesheetActivityList } from './activities/TimesheetActivityList'
import { AssetTimeForm } from './assets/AssetTimeForm'

/** The kit's elements tell nothing outside a browser: plain ones stand in for them. */
vi.mock('@ionic/react', async (original) => ({
  ...(await original<object>()),
  // Draws the content in place, and only while open, so that the fields of a closed form can't be
  // found by their label.
  IonModal: ({ isOpen, children }: { isOpen: boolean; children: ReactNode }) => isOpen && children,
}))
vi.mock('#/components/kit/TimeField', () => ({
  TimeField: ({ label, onChange }: { label: string; onChange: (time: string) => void }) => (
    <input aria-label={label} onChange={({ target }) => onChange(target.value)} />
  ),
}))
vi.mock('../record/overlaps', async (original) => ({
  ...(await original<object>()),
  // Finds no fault with any asset time; the rest of the module stays real.
  validateAssetTime: () => [],
}))

beforeAll(async () => {
  AppStore.graphClient = await createDashboardClient()
})

// Fields left from an earlier case would match the same label, and a look-up for a single one
// would fail.
afterEach(cleanup)

const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } })
/**
 * Eight hours over midnight: 23:00 belongs to the 4th, 01:00 to the 5th.
 */
const night = { startAt: '2027-05-04T21:00:00', endAt: '2027-05-05T05:00:00' }

// The last value tells whether the form also shows a field for the day. 13:00 on the 4th is eight
// hours before the start at 21:00, and 13:00 on the 5th eight hours after the end at 05:00; the
// tie goes to the earlier day.
it.each([
  ['23:00', '2027-05-04T23:00:00', false],
  ['01:00', '2027-05-05T01:00:00', true],
  // As near to the evening as to the morning
  ['13:00', '2027-05-04T13:00:00', true],
])('a break added to a night at %s begins at %s', (time, startAt, hasDay) => {
  AppStore.platformSettings = { [PlatformSettingKey.defaultTimesheetBreaktime]: 30 }
  vi.spyOn(FeatureFlags.daily_log_detailed_break, 'isEnabled').mockReturnValue(true)
  const validate = vi.fn((_entry: TimesheetEntry) => '')
  render(
    <TimesheetActivityList
      timesheetDate="2027-05-04"
      zone="Australia/Perth"
      activities={[makeLabour(night.startAt, night.endAt, null)]}
      onCreate={vi.fn()}
      onUpdate={vi.fn()}
      onDelete={vi.fn()}
      validate={validate}
    />,
  )
  fireEvent.click(screen.getByText('Add Break'))
  type('Start Time', time)
  // The form may validate more than one draft, and the last call has the entry as it is after the
  // typing.
  const entry = validate.mock.lastCall![0]
  expect(entry.startAt).toBe(startAt)
  // The end follows the start over the whole default length: a break at 23:00 ends at 23:30.
  expect(Date.parse(entry.endAt!) - Date.parse(entry.startAt!)).toBe(30 * 60_000)
  expect(!!screen.queryByText('Start Date')).toBe(hasDay)
})

it('an asset’s own time is looked for in the shift as well', () => {
  const onChange = vi.fn()
  render(
    <AssetTimeForm
      timesheet={{ id: '1', date: '2027-05-04', assetTimes: [], workerRole: null, ...night }}
      assetTime={{
        __typename: 'TimesheetAssetTime',
        id: '2',
        timesheetTimeId: null,
        useTimesheetTime: false,
        startAt: '2027-05-05T02:00:00',
        endAt: '2027-05-05T03:00:00',
        asset: null,
      }}
      onDetailsChange={onChange}
      onAssetSelect={vi.fn()}
      onSave={vi.fn()}
      onClose={vi.fn()}
    />,
  )
  type('Start Time', '22:00')
  // The old start lay on the 5th, where 22:00 would come after the end at 03:00. On the 4th it
  // falls within the shift, and the end stays as it was.
  expect(onChange).toHaveBeenCalledWith({ startAt: '2027-05-04T22:00:00', endAt: '2027-05-05T03:00:00' })
})
