import { DateTime } from 'luxon'
import { expect, it } from 'vitest'
import { seeded } from '../../../local-platform/seeded'
import { mergeEntries } from './mergeEntries'

type Entry = Parameters<typeof mergeEntries>[0][number]

const at = (time: string) => `2024-05-01T${time}:00+10:00`
/** "Work 08:00 12:00, Break 12:00": the break still runs. */
const entries = (text: string): Entry[] =>
  text
    .split(', ')
    .filter(Boolean)
    .map((entry) => {
      const [activityId, start, end = start] = entry.split(' ') as [string, string, string?]
      return { activityId, timeRange: { startAt: at(start), endAt: at(end) } }
    })
const textOf = (merged: readonly Entry[]) =>
  merged
    .map(({ activityId, timeRange, minutes }) => {
      if (!timeRange) return `${activityId} ${minutes}`
      const [start, end] = [timeRange.startAt, timeRange.endAt].map((time) =>
        DateTime.fromISO(time, { zone: 'UTC+10' }).toFormat('HH:mm'),
      )
      return [activityId, start, ...(start === end ? [] : [end])].join(' ')
    })
    .join(', ')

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
    base: '',
    mine: 'Work 08:00',
    theirs: 'Paint 09:00',
    merged: 'Work 08:00 09:00, Paint 09:00',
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
    what: 'a change that the other side has already',
    base: 'Work 08:00',
    mine: 'Work 08:00 12:00, Break 12:00',
    theirs: 'Work 08:00 12:00, Break 12:00 12:30, Work 12:30',
    merged: 'Work 08:00 12:00, Break 12:00 12:30, Work 12:30',
  },
])('joins $what', ({ base, mine, theirs, merged }) => {
  expect(textOf(mergeEntries(entries(base), entries(mine), entries(theirs)))).toBe(merged)
})

it('takes the minutes of a break without times from the side that has changed them', () => {
  const pause = (minutes: number) => [{ activityId: 'Break', minutes, timeRange: null }]
  expect(textOf(mergeEntries(pause(30), pause(30), pause(45)))).toBe('Break 45')
  expect(textOf(mergeEntries(pause(30), pause(15), pause(30)))).toBe('Break 15')
})

it('gives the same day whoever sends first, with everything that was tapped on either side', () => {
  const random = seeded(7)
  const clock = (minute: number) =>
    DateTime.fromObject({ hour: 8 }).plus({ minutes: minute }).toFormat('HH:mm')
  for (let day = 0; day < 300; day++) {
    const track = (taps: readonly number[]) =>
      entries(
        taps.map((tap, i) => `A${tap} ${[tap, ...taps.slice(i + 1, i + 2)].map(clock).join(' ')}`).join(', '),
      )
    const taps = Array.from({ length: 8 }, (_, i) => 1 + i * 20 + Math.floor(random() * 19))
    const [known, later] = [[0, ...taps.slice(0, 2)], taps.slice(2)]
    const here = later.filter(() => random() < 0.5)
    const there = later.filter((tap) => !here.includes(tap))
    const [base, one, other] = [known, [...known, ...here], [...known, ...there]].map(track) as [
      Entry[],
      Entry[],
      Entry[],
    ]
    const all = textOf(track([...known, ...later]))
    expect(textOf(mergeEntries(base, one, other))).toBe(all)
    expect(textOf(mergeEntries(base, other, one))).toBe(all)
  }
})
