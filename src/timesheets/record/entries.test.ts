/*
 * Checks how entries are inserted, removed, joined and picked, with days written as short texts.
 * The texts become entries with ids made from letter and position, and results are turned back
 * into texts of activity, start and end. Where both sides of a comparison go through that form,
 * ids, types and break minutes don't count in it.
 */
import { expect, it } from 'vitest'
import {
  closeActivityGap,
  getCurrentActivity,
  insertActivity,
  mergeAdjacentActivities,
  type TimesheetEntry,
} from './entries'

/** "A 08-12" is activity A from 8 to 12; "A 07-08 2" is on the second day; "- 30" a break of 30 minutes. */
function entry(text: string, i = 0): TimesheetEntry {
  const [name, times, day = '1'] = text.split(' ') as [string, string, string?]
  const [start, end] = times.split('-')
  // Takes a bare hour or one with minutes: "08" gives 2024-05-01T08:00:00 and "10:45" gives
  // 2024-05-01T10:45:00.
  const at = (hour: string) => `2024-05-0${day}T${hour.length === 2 ? `${hour}:00` : hour}:00`
  // The letter's character code serves as the activity id, A being 65, so that shown can turn it
  // back into the letter.
  const activityId = name.charCodeAt(0)
  const common = { id: `${name}${i}`, timesheetTimeId: i, activity: { activityId } } as TimesheetEntry
  return end === undefined
    ? ({
        ...common,
        __typename: 'Break',
        startAt: null,
        endAt: null,
        minutes: Number(start),
      } as TimesheetEntry)
    : { ...common, __typename: 'Labour', startAt: at(start!), endAt: at(end) }
}
const entries = (texts: string[]) => texts.map(entry)
/**
 * Keeps day and time, as in "01T08:00", and drops an offset, which closeActivityGap writes into a
 * meeting time but the expected texts lack.
 */
const short = (time: string | null) => time?.slice(8, 16)
const shown = (list: readonly TimesheetEntry[]) =>
  list.map(({ activity, startAt, endAt }) =>
    [String.fromCharCode(activity!.activityId), short(startAt), short(endAt)].join(' '),
  )

it.each([
  ['into the middle of another one', 'B 10-11', ['A 08-12'], ['A 08-10', 'B 10-11', 'A 11-12']],
  ['of the same activity, as if it had been there', 'A 10-11', ['A 08-12'], ['A 08-12']],
  [
    'over the end of one and the start of the next',
    'C 11-13',
    ['A 08-12', 'B 12-16'],
    ['A 08-11', 'C 11-13', 'B 13-16'],
  ],
  ['over one that it covers', 'C 07-13', ['A 08-12'], ['C 07-13']],
  ['beside a break known by its minutes', 'B 12-13', ['- 30', 'A 08-12'], ['- 30', 'A 08-12', 'B 12-13']],
])('puts an entry %s', (_where, added, others, expected) => {
  // The 9 keeps the new id apart from those of the others, which count from 0; insertActivity
  // would drop an entry of the same id as the one being edited.
  const result = insertActivity(entry(added, 9), entries(others))
  expect(shown(result)).toEqual(shown(entries(expected)))
  // A 08-12 split around B leaves two entries of A, and the second may not keep the id of the
  // first.
  expect(new Set(result.map(({ id }) => id)).size).toBe(result.length)
})

it.each([
  ['joins one activity', ['A 08-10', 'B 10-11', 'A 11-12'], ['A 08-12']],
  [
    'lets two activities meet in the middle, at a whole minute',
    ['A 08-10', 'B 10-10:45', 'C 10:45-12'],
    ['A 08-10:23', 'C 10:23-12'],
  ],
  ['leaves the gap open where nobody worked before', ['B 10-11', 'A 11-12'], ['A 11-12']],
  ['leaves a gap that was there before', ['A 08-09', 'B 10-11', 'A 11-12'], ['A 08-09', 'A 11-12']],
  ['keeps a break known by its minutes', ['- 30', 'A 08-10', 'B 10-11', 'A 11-12'], ['- 30', 'A 08-12']],
])('%s around an entry that is deleted', (_what, before, expected) => {
  const all = entries(before)
  const deleted = all.find(({ id }) => id.startsWith('B'))!
  // The middle of 10:00 and 10:45 is 10:22:30, which rounds to 10:23: there A ends and C begins.
  expect(shown(closeActivityGap(deleted.id, all))).toEqual(shown(entries(expected)))
})

it('joins what touches in time, not what only shows the same time of day', () => {
  expect(shown(mergeAdjacentActivities(entries(['A 07-08', 'A 08-09', 'A 09-10'])))).toEqual(
    shown([entry('A 07-10')]),
  )
  // Minutes are counted across days, so 08:00 on the first day and 08:00 on the second are 1440
  // apart.
  expect(mergeAdjacentActivities(entries(['A 07-08', 'A 08-09 2']))).toHaveLength(2)
})

it.each(['Labour', 'Break'] as const)('keeps a break beside %s without an activity', (__typename) => {
  const unknown = { activity: null, __typename } as Partial<TimesheetEntry>
  const [work, rest] = entries(['A 07-11', 'A 11-12']).map(
    (one) => ({ ...one, ...unknown }) as TimesheetEntry,
  )
  // In the row for Break both have the same type and meet at 11:00, so only the missing activity
  // keeps them from being joined.
  const added = { ...rest!, __typename: 'Break' } as TimesheetEntry
  expect(insertActivity(added, [work!])).toHaveLength(2)
})

it('lets a running entry run on after one of the same activity', () => {
  // Joined, they would run from 07:00 to 08:00, and with an end unlike its start the entry would
  // no longer count as running.
  expect(mergeAdjacentActivities(entries(['A 07-08', 'A 08-08']))).toHaveLength(2)
})

it('takes the entry that began last for the current one', () => {
  // B 12-12 is running, so only it is considered; being third in the list makes its id B2.
  expect(getCurrentActivity(entries(['- 30', 'A 08-12', 'B 12-12']))?.id).toBe('B2')
  // A break without a start is passed over, which leaves nothing to pick.
  expect(getCurrentActivity(entries(['- 30']))).toBeNull()
})
