import { DateTime } from 'luxon'
import { afterEach, expect, test } from 'vitest'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { findOverlaps } from './overlaps'
import { problemsOf } from './timesheetProblems'
import type { TimesheetValues } from './timesheetValues'

const known = { total_projects: 0, total_tasks: 0, total_assets: 0, require_asset: false }
PagedStore.autocomplete.setData('client', [{ label: 'Port', value: 1, ...known, total_projects: 2 }], {})
PagedStore.autocomplete.setData('task', [{ label: 'Operator', value: 2, ...known, require_asset: true }], {})

const today = DateTime.now().toISODate()
const tomorrow = DateTime.now().plus({ days: 1 }).toISODate()
const values = {
  date: today,
  client: { id: 1, name: 'Port' },
  project: { id: 3, name: 'Berth' },
  task: { id: 2, name: 'Operator' },
  assets: [{ id: 4 }],
  activities: [{ activity: { id: 5, name: 'Work', rule: 1 }, start_time: '22:00', end_time: '02:00' }],
  breakTime: '30',
  signature: null,
  signatureName: '',
} as unknown as TimesheetValues

afterEach(() => {
  AppStore.platformSettings = { [PlatformSettingKey.requireTimesheetSignature]: 0 }
})

const isLooseTimesheet = true
const lacking = [{ ...values.activities[0]!, activity: null }]

test.each<[shown: string | undefined, change: Partial<TimesheetValues>, Parameters<typeof problemsOf>[1]]>([
  [undefined, {}, { isLooseTimesheet }],
  ['clientIsRequired', { client: null }, { isLooseTimesheet }],
  ['clientRequiresProject', { project: null }, { isLooseTimesheet }],
  ['taskIsRequired', { task: null }, { isLooseTimesheet }],
  ['taskRequiresAsset', { assets: [] }, { isLooseTimesheet }],
  ['activityRequired', { activities: lacking, breakTime: '0' }, { isLooseTimesheet }],
  [undefined, { activities: lacking }, { isLooseTimesheet: false, isCheckOut: true }],
  ['signatureRequired', { signatureName: 'Mia' }, { isLooseTimesheet }],
  ['formValidation.email', { email: 'office@' }, { isLooseTimesheet }],
  ['futureDateNotAllowed', { date: tomorrow }, { isLooseTimesheet }],
  ['breakTimeGreaterThanTotalTime', { breakTime: '241' }, { isLooseTimesheet }],
  ['overlappingTimesheet', { breakTime: '241' }, { isLooseTimesheet, hasOverlaps: true }],
  ['breakTimeGreaterThanTotalTime', {}, { isLooseTimesheet: false, isCheckOut: true, workedMinutes: 20 }],
  [undefined, { breakTime: '241' }, { isLooseTimesheet: false, isCheckOut: true, workedMinutes: 300 }],
])('the last thing that keeps a timesheet from being sent is told: %s', (shown, change, circumstances) => {
  const problems = problemsOf({ ...values, ...change }, circumstances)
  expect(problems.at(-1)?.text).toBe(shown?.includes('.') === false ? `timesheet.${shown}` : shown)
  expect(problems.every(({ isHarmless }) => isHarmless)).toBe(!shown)
})

test('an order has set its day, and may want a signature', () => {
  expect(problemsOf({ ...values, date: tomorrow }, { isLooseTimesheet: false })).toMatchObject([
    { isHarmless: true },
  ])
  AppStore.platformSettings = { [PlatformSettingKey.requireTimesheetSignature]: 1 }
  expect(problemsOf(values, { isLooseTimesheet: false })).toMatchObject([
    { text: 'timesheet.signatureRequired' },
  ])
  expect(problemsOf(values, { isLooseTimesheet })).toEqual([])
})

test.each([
  ['2024-05-02T02:00', '2024-05-02T02:15', [false, false]],
  ['2024-05-02T01:59', '2024-05-02T02:10', [true, false]],
  ['2024-05-02T02:30', '2024-05-02T03:00', [false, true]],
  ['2024-05-01T02:30', '2024-05-01T03:00', [false, false]],
  ['2024-05-01T21:00', '2024-05-01T22:00', [false, false]],
  // The same moments by the clock of another zone
  ['2024-05-01T16:00:00Z', '2024-05-01T16:45:00Z', [false, true]],
])(
  'work from %s to %s overlaps what shares time with it, also after midnight',
  (startDatetime, endDatetime, rows) => {
    const activities = [
      { activity: null, start_time: '22:00', end_time: '02:00' },
      { activity: null, start_time: '02:15', end_time: '04:00' },
    ]
    const night = { date: '2024-05-01', activities, utcOffset: 600 }
    const range = { startDatetime, endDatetime }
    expect(findOverlaps(night, [range])).toEqual(rows)
  },
)
