import { expect, it } from 'vitest'
import { mergeTimesheets, type TimesheetVersion } from './mergeTimesheets'

const at = (time: string) => `2024-05-01T${time}:00+10:00`
const base: TimesheetVersion = {
  comments: 'Gate 4',
  location: 'Depot',
  workerRoleId: 1,
  allowances: [{ allowanceId: 1 }, { allowanceId: 2 }],
  assetTimes: [{ assetId: 'Crane', useTimesheetTime: true, timeRange: null }],
  activityTimes: [{ activityId: 'Work', timeRange: { startAt: at('08:00'), endAt: at('16:00') } }],
  breakMinutes: 0,
  capturedDocket: null,
  digitalDocketId: 'docket',
}

it('keeps what either side has changed, added and taken away', () => {
  const mine = { ...base, location: 'Quay', allowances: [{ allowanceId: 1 }], digitalDocketId: null }
  const theirs = {
    ...base,
    workerRoleId: 2,
    allowances: [{ allowanceId: 1 }, { allowanceId: 2 }, { allowanceId: 3 }],
    assetTimes: [],
    activityTimes: [
      { activityId: 'Work', timeRange: { startAt: at('08:00'), endAt: at('15:29') } },
      { activityId: 'Break', minutes: null, timeRange: { startAt: at('15:29'), endAt: at('16:00') } },
    ],
    breakMinutes: 31,
  }
  const merged = {
    ...base,
    location: 'Quay',
    workerRoleId: 2,
    allowances: [{ allowanceId: 1 }, { allowanceId: 3 }],
    assetTimes: [],
    activityTimes: theirs.activityTimes,
    digitalDocketId: null,
    breakMinutes: 31,
  }
  expect(mergeTimesheets(base, mine, theirs)).toMatchObject(merged)
  expect(mergeTimesheets(base, theirs, mine)).toMatchObject(merged)
})

it.each([
  ['Gate 4', 'Gate 5', 'Gate 5'],
  ['Gate 4, code 7', 'Gate 4', 'Gate 4, code 7'],
  ['Gate 4, code 7', 'Bring boots', 'Bring boots\nGate 4, code 7'],
  ['Bring boots, Gate 4', 'Bring boots', 'Bring boots, Gate 4'],
])('makes one comment of %j and %j', (mine, theirs, comments) => {
  const merged = mergeTimesheets(base, { ...base, comments: mine }, { ...base, comments: theirs })
  expect(merged.comments).toBe(comments)
})
