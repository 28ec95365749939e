/*
 * Checks how two versions of a day's hours become one, with days written as short texts such as
 * "Work 08:00 12:00, Break 12:00". The helper hours turns such a text into the input of
 * mergeEntries, and textOf turns the result back, so that expectations can be read and compared as
 * strings. Tables cover single situations and contested moves; after them come a run through 729
 * combinations of moved times, timesheets on other days, breaks without times, and 300 generated
 * days that are merged in both directions.
 */
import { DateTime } from 'luxon'
import { describe, expect, it } from 'vitest'
import { seeded } from '../../../local-platform/seeded'
import { areHoursContested, type Hours, mergeEntries } from './mergeEntries'

type Entry = ReturnType<typeof mergeEntries>[number]

/**
 * The fixed offset goes with the UTC+10 zone in textOf: the clock times come out as they went in,
 * whatever zone the machine is in.
 */
const at = (time: string) => `2024-05-01T${time}:00+10:00`
/** "Work 08:00 12:00, Break 12:00": the break still runs. "Left 16:00" is the check-out. */
function hours(text: string): Hours {
  const entries = text.split(', ').map((entry) => {
    // Without a second time the entry ends when it starts. mergeEntries takes such an entry as
    // still running if it is the latest one, or as ended by a later check-out.
    const [activityId, start, end = start] = entry.split(' ') as [string, string, string?]
    return { activityId, timeRange: { startAt: at(start), endAt: at(end) } }
  })
  // "Left" is no activity: it is taken out of the entries and only its start is kept, as leftAt.
  const isLeft = ({ activityId }: Entry) => activityId === 'Left'
  return {
    activityTimes: entries.filter((entry) => !isLeft(entry)),
    leftAt: entries.find(isLeft)?.timeRange.startAt,
  }
}
const textOf = (merged: readonly Entry[]) =>
  merged
    .map(({ activityId, timeRange, minutes }) => {
      if (!timeRange) return `${activityId} ${minutes}`
      const [start, end] = [timeRange.startAt, timeRange.endAt].map((time) =>
        DateTime.fromISO(time, { zone: 'UTC+10' }).toFormat('HH:mm'),
      )
      // The reverse of the default in hours: equal start and end print as one time, so a running
      // entry reads "Work 12:30" again.
      return [activityId, start, ...(start === end ? [] : [end])].join(' ')
    })
    .join(', ')

// In the first row both sides have changed the running work. At 12:00 only theirs differs from the
// base, so the break counts. At 16:00 mine says that nothing is done since 16:00, theirs that work
// goes on since 12:30; the later change wins and ends the work at 16:00.
it.each([
  {
    what: 'a break taken elsewhere, when the worker checks out here',
    base: 'Work 08:00',
    mine: 'Work 08:00 16:00',
    theirs: 'Work 08:00 12:00, Break 12:00 12:30, Work 12:30',
    merged: 'Work 08:00 12:00, Break 12:00 12:30, Work 12:30 16:00',
  },
  {
    what: 'what was begun on both sides, one after the other',
    base: 'Work 08:00',
    mine: 'Work 08:00 12:30, Paint 12:30',
    theirs: 'Work 08:00 12:00, Break 12:00',
    merged: 'Work 08:00 12:00, Break 12:00 12:30, Paint 12:30',
  },
  {
    what: 'two check-ins to one shift',
    base: undefined,
    mine: 'Work 08:00',
    theirs: 'Paint 09:00',
    merged: 'Work 08:00 09:00, Paint 09:00',
  },
  {
    what: 'a check-in that comes after the check-out of another device',
    base: undefined,
    mine: 'Work 08:30',
    theirs: 'Paint 08:00 09:00, Work 09:00 10:00',
    merged: 'Paint 08:00 08:30, Work 08:30 09:00, Work 09:00 10:00',
  },
  {
    what: 'work that was taken up again here, and there too, and ended there',
    base: 'Work 08:00 09:00',
    mine: 'Work 08:00 09:00, Paint 10:00',
    theirs: 'Work 08:00 09:00, Work 10:30 11:00',
    merged: 'Work 08:00 09:00, Paint 10:00 10:30, Work 10:30 11:00',
  },
  {
    what: 'a break that the office has corrected',
    base: 'Work 08:00 12:00, Break 12:00 12:30, Work 12:30',
    mine: 'Work 08:00 12:00, Break 12:00 12:30, Work 12:30 16:00',
    theirs: 'Work 08:00 12:15, Break 12:15 12:45, Work 12:45',
    merged: 'Work 08:00 12:15, Break 12:15 12:45, Work 12:45 16:00',
  },
  {
    what: 'a break that the office has deleted',
    base: 'Work 08:00 12:00, Break 12:00 12:30, Work 12:30',
    mine: 'Work 08:00 12:00, Break 12:00 12:30, Work 12:30 16:00',
    theirs: 'Work 08:00',
    merged: 'Work 08:00 16:00',
  },
  {
    what: 'an earlier start and a break that was put in',
    base: 'Work 08:00 16:00',
    mine: 'Work 07:45 16:00',
    theirs: 'Work 08:00 12:00, Break 12:00 12:30, Work 12:30 16:00',
    merged: 'Work 07:45 12:00, Break 12:00 12:30, Work 12:30 16:00',
  },
  {
    what: 'an end that comes after the check-out by another device',
    base: 'Work 08:00',
    mine: 'Work 08:00 11:00',
    theirs: 'Work 08:00 10:00, Left 10:00',
    merged: 'Work 08:00 10:00',
  },
  {
    what: 'a break that a device has ended only for work elsewhere, after the check-out by another',
    base: undefined,
    mine: 'Work 08:00 09:00, Break 09:00 11:00',
    theirs: 'Paint 08:30 10:00, Left 10:00',
    merged: 'Work 08:00 08:30, Paint 08:30 09:00, Break 09:00 10:00',
  },
  {
    what: 'the same, when the check-out comes second',
    base: undefined,
    mine: 'Paint 08:30 10:00, Left 10:00',
    theirs: 'Work 08:00 09:00, Break 09:00 11:00',
    merged: 'Work 08:00 08:30, Paint 08:30 09:00, Break 09:00 10:00',
  },
  {
    what: 'work that another device had ended, with what was done there afterwards',
    base: undefined,
    mine: 'Work 08:00 10:00, Paint 10:00 11:00, Left 11:00',
    theirs: 'Break 08:30 09:00',
    merged: 'Work 08:00 08:30, Break 08:30 09:00, Paint 10:00 11:00',
  },
  {
    what: 'a break that still ran elsewhere at the check-out',
    base: 'Work 08:00',
    mine: 'Work 08:00 15:00, Left 16:00',
    theirs: 'Work 08:00 14:00, Break 14:00 14:30, Paint 15:30',
    merged: 'Work 08:00 14:00, Break 14:00 14:30, Paint 15:30 16:00',
  },
  {
    what: 'a change that the other side has already',
    base: 'Work 08:00',
    mine: 'Work 08:00 12:00, Break 12:00',
    theirs: 'Work 08:00 12:00, Break 12:00 12:30, Work 12:30',
    merged: 'Work 08:00 12:00, Break 12:00 12:30, Work 12:30',
  },
])('joins $what', ({ base, mine, theirs, merged }) => {
  // A row without a base stays undefined and not an empty day: mergeEntries then treats everything
  // as made by both sides and does not ask who has changed it.
  expect(textOf(mergeEntries(base ? hours(base) : undefined, hours(mine), hours(theirs)))).toBe(merged)
})

// Each row has base, mine and theirs, and moves the same start or end to three different times;
// two equal ones would be no contest.
it.each([
  ['a start', 'Work 07:00 15:00', 'Work 08:00 15:00', 'Work 06:00 15:00'],
  ['a later start', 'Work 07:00 15:00', 'Work 06:00 15:00', 'Work 08:00 15:00'],
  ['an end', 'Work 07:00 15:00', 'Work 07:00 17:00', 'Work 07:00 16:00'],
  ['an earlier end', 'Work 07:00 15:00', 'Work 07:00 14:30', 'Work 07:00 14:00'],
  ['an end, one forward and one back,', 'Work 07:00 15:00', 'Work 07:00 16:00', 'Work 07:00 14:00'],
  ['an end, one back and one forward,', 'Work 07:00 15:00', 'Work 07:00 14:00', 'Work 07:00 16:00'],
  [
    'a change of work',
    'Work 07:00 12:00, Paint 12:00 15:00',
    'Work 07:00 11:00, Paint 11:00 15:00',
    'Work 07:00 13:00, Paint 13:00 15:00',
  ],
])('lets somebody decide on %s that both sides have moved, and then has theirs', (_what, ...versions) => {
  const [base, mine, theirs] = versions.map(hours) as [Hours, Hours, Hours]
  expect(areHoursContested(base, mine, theirs)).toBe(true)
  // versions[1] is mine. Without isMeant the later start or the earlier end would win: in the
  // second row that is their 08:00, and not the 06:00 which is expected here.
  expect(textOf(mergeEntries(base, { ...mine, isMeant: true }, theirs))).toBe(versions[1])
})

/**
 * Counts from 08:00, so 240 is 12:00 and 480 is 16:00.
 */
const clock = (minute: number) => DateTime.fromObject({ hour: 8 }).plus({ minutes: minute }).toFormat('HH:mm')

it('has each start, break and end from the side that has moved it, and what both have moved as it is meant', () => {
  // The pause shifts both ends of the break, which keeps its 30 minutes. With three zeros the day
  // is Work 08:00 12:00, Break 12:00 12:30, Work 12:30 16:00.
  const day = (start: number, pause: number, end: number) => {
    const [from, rest, goOn, to] = [start, 240 + pause, 270 + pause, 480 + end].map(clock)
    return `Work ${from} ${rest}, Break ${rest} ${goOn}, Work ${goOn} ${to}`
  }
  /** By how many minutes each side has moved it. */
  const moves = [0, -10, 10].flatMap((mine) => [0, -10, 10].map((theirs) => [mine, theirs] as const))
  for (const start of moves)
    for (const pause of moves)
      for (const end of moves) {
        const [mine, theirs] = [0, 1].map((side) => day(start[side]!, pause[side]!, end[side]!))
        const joined = mergeEntries(hours(day(0, 0, 0)), { ...hours(mine!), isMeant: true }, hours(theirs!))
        // Zero means not moved, so || takes my move if there is one and otherwise theirs. A start
        // moved by -10 here and 10 there is expected at 07:50, because isMeant lets mine win.
        const expected = day(start[0] || start[1], pause[0] || pause[1], end[0] || end[1])
        expect(textOf(joined), `${mine} | ${theirs}`).toBe(expected)
      }
})

describe('hours on other days', () => {
  // The date is replaced in the JSON text, which works for days of one digit. A check-out is not
  // carried over, as only activityTimes are returned.
  const onDay = (day: number, text: string): Hours => ({
    activityTimes: JSON.parse(
      JSON.stringify(hours(text).activityTimes).replaceAll('2024-05-01', `2024-05-0${day}`),
    ),
  })
  // Compared as instants: hours that were moved to another day are written anew and may carry
  // another offset for the same moment.
  const timesOf = ({ activityTimes }: Hours) =>
    activityTimes!.map(({ timeRange }) =>
      [timeRange!.startAt, timeRange!.endAt].map((time) => DateTime.fromISO(time).toMillis()),
    )
  // The numbers are the days of base, mine and theirs. In the first row base and mine are both
  // moved from day 1 to day 3. In the second the base already lies on their day, and only mine is
  // brought back from day 3.
  it.each([
    ['are joined where the other side has moved them', 1, 1, 3],
    ['are joined there when they have come back, and the device has followed them on their way', 1, 3, 1],
  ])('%s', (_what, baseDay, ownDay, theirDay) => {
    const versions = [
      onDay(baseDay, 'Work 07:00 15:00'),
      onDay(ownDay, 'Work 07:00 14:30'),
      onDay(theirDay, 'Work 07:15 15:00'),
    ] as const
    // Mine has moved only the end and theirs only the start. Compared on different days, these
    // would not line up; on one day they give 07:15 to 14:30.
    expect(areHoursContested(...versions)).toBe(false)
    const joined = { activityTimes: mergeEntries(...versions) }
    expect(timesOf(joined)).toEqual(timesOf(onDay(theirDay, 'Work 07:15 14:30')))
  })

  it('stay after midnight where somebody has put them', () => {
    const evening = onDay(1, 'Work 22:00 23:00')
    const night = onDay(2, 'Work 00:30 05:00')
    // Base and theirs overlap, so the timesheet has not changed its day and my hours must not be
    // pulled back to the evening. The check-out makes theirs differ from the base, so the
    // stretches are really compared.
    expect(mergeEntries(evening, night, { ...evening, leftAt: at('23:00') })).toEqual(night.activityTimes)
  })
})

// In both calls one side equals the base, minutes included, so mergeEntries returns the entries of
// the other side as they are.
it('takes the minutes of a break without times from the side that has changed them', () => {
  const pause = (minutes: number) => ({ activityTimes: [{ activityId: 'Break', minutes, timeRange: null }] })
  expect(textOf(mergeEntries(pause(30), pause(30), pause(45)))).toBe('Break 45')
  expect(textOf(mergeEntries(pause(30), pause(15), pause(30)))).toBe('Break 15')
})

it('gives the same day whoever sends first, with everything that was tapped on either side', () => {
  const random = seeded(7)
  for (let day = 0; day < 300; day++) {
    // Each tap begins an activity of its own, which ends at the next tap; the last one runs. Taps
    // 0, 5 and 30 give "A0 08:00 08:05, A5 08:05 08:30, A30 08:30".
    const track = (taps: readonly number[]) =>
      hours(
        taps.map((tap, i) => `A${tap} ${[tap, ...taps.slice(i + 1, i + 2)].map(clock).join(' ')}`).join(', '),
      )
    // One tap in each stretch of 20 minutes: 1 to 19, 21 to 39 and so on. They are in order,
    // differ from each other and never meet the 0 that is put before them.
    const taps = Array.from({ length: 8 }, (_, i) => 1 + i * 20 + Math.floor(random() * 19))
    const [known, later] = [[0, ...taps.slice(0, 2)], taps.slice(2)]
    // Each later tap lands on exactly one side. A side may get none; it then equals the base.
    const here = later.filter(() => random() < 0.5)
    const there = later.filter((tap) => !here.includes(tap))
    const [base, one, other] = [known, [...known, ...here], [...known, ...there]].map(track) as [
      Hours,
      Hours,
      Hours,
    ]
    const all = textOf(track([...known, ...later]).activityTimes!)
    // Say the base runs on from tap 30, one side taps 45 and the other 70. At 45 only one side has
    // changed; at 70 both have, and the later start wins. So A45 lasts from 08:45 to 09:10,
    // whichever side comes first.
    expect(textOf(mergeEntries(base, one, other))).toBe(all)
    expect(textOf(mergeEntries(base, other, one))).toBe(all)
  }
})
