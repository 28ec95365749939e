/*
 * Checks that two versions of a timesheet made from the same base become one without losing what
 * either side has done. Most cases vary a single field of the shared base, so that the outcome
 * depends on that field alone: comments are joined as notes, and the times of an asset are kept or
 * dropped by whether they overlap. Where the sides can't both be right, contestedFields has to
 * name the field.
 */
import { expect, it } from 'vitest'
import { contestedFields, mergeTimesheets, type TimesheetVersion } from './mergeTimesheets'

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

// The sides touch different things, so the order of the arguments must not matter. Only the
// allowances are changed by both: one takes out 2, the other adds 3, and 1 and 3 remain.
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
  // toMatchObject accepts further fields in the result, but the arrays must match in full.
  expect(mergeTimesheets(base, mine, theirs)).toMatchObject(merged)
  expect(mergeTimesheets(base, theirs, mine)).toMatchObject(merged)
})

// The base is "Gate 4". Text that goes on from it after a space counts as an addition, so only "is
// shut" is put below their note. "Gate 40" begins with the same letters but has no space there, so
// it stays whole.
it.each([
  ['Gate 4', 'Gate 5', 'Gate 5'],
  ['Gate 4, code 7', 'Gate 4', 'Gate 4, code 7'],
  ['Gate 4, code 7', 'Bring boots', 'Bring boots\nGate 4, code 7'],
  ['Bring boots, Gate 4', 'Bring boots', 'Bring boots, Gate 4'],
  ['Gate 4 is shut', 'Gate 4\nBring boots', 'Gate 4\nBring boots\nis shut'],
  ['Gate 4 is shut', 'Gate 4\nBring boots\nis shut till noon', 'Gate 4\nBring boots\nis shut till noon'],
  ['Bring boots\nGate 4', 'Gate 4\nCode 7', 'Gate 4\nCode 7\nBring boots'],
  ['Gate 40', 'Gate 4 is shut', 'Gate 4 is shut\nGate 40'],
])('makes one comment of %j and %j', (mine, theirs, comments) => {
  const merged = mergeTimesheets(base, { ...base, comments: mine }, { ...base, comments: theirs })
  expect(merged.comments).toBe(comments)
})

// Both sides have replaced 08:00 to 12:00. 07:00 to 12:00 overlaps 07:00 to 14:00, so mine alone
// stays and the field is contested. 13:00 to 14:00 overlaps nothing, so both stay, theirs first.
it.each([
  ['07:00 12:00', '07:00 14:00', ['07:00 12:00'], true],
  ['', '07:00 14:00', [''], true],
  ['07:00 12:00', '13:00 14:00', ['13:00 14:00', '07:00 12:00'], false],
])(
  'counts no hour of an asset twice that both sides have moved: %j, %j',
  (mine, theirs, times, isContested) => {
    // Without times the asset follows the timesheet and has no range of its own.
    const crane = (text: string) => {
      const [startAt, endAt] = text.split(' ').map(at)
      return {
        assetId: 'Crane',
        useTimesheetTime: !text,
        timeRange: text ? { startAt: startAt!, endAt: endAt! } : null,
      }
    }
    const versions = ['08:00 12:00', mine, theirs].map((text) => ({ ...base, assetTimes: [crane(text)] }))
    const [before, own, others] = versions as [TimesheetVersion, TimesheetVersion, TimesheetVersion]
    expect(mergeTimesheets(before, own, others).assetTimes).toEqual(times.map(crane))
    expect(contestedFields(before, own, others)).toEqual(isContested ? ['assetTimes'] : [])
  },
)
