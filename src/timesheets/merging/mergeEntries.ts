import { DateTime } from 'luxon'
import type { ActivityTimeInput } from '#/data/dashboard/documents'
import { earliestStart, findOverlappingRange } from '#/util/timeRanges'

type Entry = ActivityTimeInput

/** What was done in a shift, as one side knows it. */
export interface Hours {
  activityTimes?: readonly Entry[] | null
  /** When the worker has checked out. */
  leftAt?: string | null
  /** Whoever has entered them knows what the other side says, and means them all the same. */
  isMeant?: boolean
  /** Entered by hand, not tracked: when they end, nobody has tapped that the work was over. */
  isWritten?: boolean
}

/** A timed entry on the line of time; one that runs has no end yet. */
interface Span {
  entry: Entry
  /** The same entry in another version has the same name, however long it is there. */
  name: string
  from: number
  to: number
}

const instant = (text: string) => DateTime.fromISO(text).startOf('second').toMillis()

function spansOf({ activityTimes, leftAt }: Hours): Span[] {
  const left = leftAt ? instant(leftAt) : Infinity
  const spans = (activityTimes ?? []).flatMap((entry) => {
    if (!entry.timeRange) return []
    const [from, end] = [instant(entry.timeRange.startAt), instant(entry.timeRange.endAt)]
    const to = end > from ? end : left >= from ? left : Infinity
    return { entry, name: `${from} ${entry.activityId}`, from, to }
  })
  const latest = Math.max(...spans.map(({ from }) => from))
  // Only the latest can run: another one without a length is nothing.
  return spans.filter(({ from, to }) => from < to && (to < Infinity || from === latest))
}

const namesOf = (spans: readonly Span[]) =>
  spans
    .map(({ name }) => name)
    .sort()
    .join()

/** The same for the same times with the same activities, however they are written. */
export const textOfHours = ({ activityTimes, leftAt }: Hours): string =>
  JSON.stringify([
    leftAt ? instant(leftAt) : null,
    (activityTimes ?? [])
      .map(({ activityId, timeRange, minutes }) =>
        timeRange
          ? [instant(timeRange.startAt), instant(timeRange.endAt), activityId]
          : [activityId, minutes],
      )
      .sort(),
  ])

export const haveSameEntries = (one: Hours, other: Hours): boolean => textOfHours(one) === textOfHours(other)

/** What a side says of a moment, and since when. That nothing is done has begun with an end, too. */
function stateAt(spans: readonly Span[], { leftAt }: Hours, moment: number) {
  const here = spans.filter(({ from, to }) => from <= moment && moment < to)
  const ends = [...spans.map(({ to }) => to), leftAt ? instant(leftAt) : 0].filter((to) => to <= moment)
  const since = Math.max(0, ...(here.length > 0 ? here.map(({ from }) => from) : ends))
  return { here, names: namesOf(here) || `nothing ${since}`, since }
}

/** Every moment that a version tells, as it is written there; the later versions count. */
const writtenMoments = (versions: readonly Hours[]): Map<number, string> =>
  new Map(
    versions
      .flatMap(({ activityTimes, leftAt }) => [
        ...(activityTimes ?? []).flatMap(
          ({ timeRange }) => timeRange && [timeRange.startAt, timeRange.endAt],
        ),
        leftAt,
      ])
      .flatMap((text) => (text ? [[instant(text), text]] : [])),
  )

/** What was done, whenever it began; that nothing is done has begun with an end. */
const workOf = ({ here, names }: State) =>
  here.length > 0
    ? here
        .map(({ entry }) => entry.activityId)
        .sort()
        .join()
    : names
type State = ReturnType<typeof stateAt>

/** Work that has ended on one side, while the other knows of none: who has nothing has not taken it out. */
const hasOnly = (one: State, other: State) =>
  other.here.length === 0 && one.here.some(({ to }) => to < Infinity)

/** The same work in another version, which may have moved it: of all that overlaps it, what begins nearest to it. */
const sameWorkIn = (spans: readonly Span[], { entry, from, to }: Span): Span | undefined =>
  spans
    .filter((other) => other.entry.activityId === entry.activityId && other.from < to && from < other.to)
    .sort((one, other) => Math.abs(one.from - from) - Math.abs(other.from - from))[0]

/** What was there before goes by its former name, also where a version has moved it. */
function named(spans: readonly Span[], before: readonly Span[]): Span[] {
  const names = new Map(before.toReversed().map((span) => [sameWorkIn(spans, span), span.name]))
  return spans.map((span) => ({ ...span, name: names.get(span) ?? span.name }))
}

const startIn = (spans: readonly Span[], span: Span) => sameWorkIn(spans, span)?.from ?? Infinity

/** Where other work follows at once it is that which has begun, and no end. */
function endIn(spans: readonly Span[], span: Span): number {
  const end = sameWorkIn(spans, span)?.to ?? Infinity
  return spans.some(({ from, to }) => from <= end && end < to) ? Infinity : end
}

/**
 * From the earliest to the latest time at which some work began or ended, where both sides have moved that, each to another
 * time. All of it belongs to one side: to who began later, or stopped earlier.
 */
const contestedTimes = (before: readonly Span[], own: readonly Span[], others: readonly Span[]) =>
  before.flatMap((span) =>
    [startIn, endIn].flatMap((timeIn) => {
      const times = [before, own, others].map((spans) => timeIn(spans, span))
      const [, here = 0, there = 0] = times
      const isContested = new Set(times).size === 3 && times.every(Number.isFinite)
      const isLater = timeIn === startIn ? here > there : here < there
      return isContested ? { from: Math.min(...times), to: Math.max(...times), isLater } : []
    }),
  )

const rangesOf = ({ activityTimes }: Hours) =>
  (activityTimes ?? []).flatMap(({ timeRange }) => timeRange ?? [])

/** By how many days all hours have moved, when the timesheet went to another day. */
function movedDays(from: Hours, to: Hours): number {
  const [before, after] = [rangesOf(from), rangesOf(to)]
  const [start, newStart] = [earliestStart(before), earliestStart(after)]
  if (!start || !newStart || meet(from, to)) return 0
  const [day, newDay] = [start, newStart].map((time) => DateTime.fromISO(time).startOf('day'))
  return Math.round(newDay!.diff(day!, 'days').days)
}

/** The same hours on the day to which the timesheet went. */
export function moveTo(there: Hours, hours: Hours): Hours {
  const days = movedDays(hours, there)
  if (days === 0) return hours
  const move = (time: string) => DateTime.fromISO(time).plus({ days }).toISO({ suppressMilliseconds: true })!
  const activityTimes = hours.activityTimes?.map((entry) => {
    const { timeRange } = entry
    const moved = timeRange && { startAt: move(timeRange.startAt), endAt: move(timeRange.endAt) }
    return { ...entry, timeRange: moved && { ...timeRange, ...moved } }
  })
  return { ...hours, activityTimes }
}

type Sides = readonly [base: Hours | undefined, mine: Hours, theirs: Hours]

const meet = (one: Hours, other: Hours) =>
  rangesOf(one).some((range) => findOverlappingRange(range, rangesOf(other)))

/**
 * Where the office has moved a timesheet to another day, its hours are compared there. The device may have followed it to
 * another one before.
 */
function onOneDay([base, mine, theirs]: Sides): Sides {
  if (!base) return [base, mine, theirs]
  const [before, own] = [moveTo(theirs, base), moveTo(theirs, mine)]
  return [before, before !== base || meet(before, own) ? own : mine, theirs]
}

/** What both sides say of each stretch between two moments that somebody has written, and whose word counts. */
function compareSides([base, mine, theirs]: Sides) {
  const versions = [base ?? {}, mine, theirs]
  const before = spansOf(versions[0]!)
  const [own, others] = [mine, theirs].map((version) => named(spansOf(version), before)) as [Span[], Span[]]
  const written = writtenMoments(versions)
  const contested = contestedTimes(before, own, others)
  const moments = [...written.keys()].sort((a, b) => a - b)
  const stretches = moments.map((from, i) => {
    const was = base && stateAt(before, base, from)
    const [here, there] = [stateAt(own, mine, from), stateAt(others, theirs, from)]
    const range = contested.find((one) => one.from <= from && from < one.to)
    const isLater = mine.isMeant || (range?.isLater ?? here.since > there.since)
    const isOwn = range
      ? isLater
      : was
        ? here.names !== was.names && (there.names === was.names || isLater)
        : theirs.isWritten && hasOnly(here, there) !== hasOnly(there, here)
          ? hasOnly(here, there)
          : isLater
    const isAnyWork = here.here.length + there.here.length > 0
    const isContested = !!range || (!!was && isAnyWork && new Set([was, here, there].map(workOf)).size === 3)
    return { from, to: moments[i + 1] ?? Infinity, spans: (isOwn ? here : there).here, isOwn, isContested }
  })
  return { written, stretches }
}

/** Both sides have changed what was done at some moment, each into something else. */
export const areHoursContested = (base: Hours, mine: Hours, theirs: Hours): boolean =>
  compareSides(onOneDay([base, mine, theirs])).stretches.some(({ isContested }) => isContested)

/** The same, and the other side's word counts. */
export const areHoursOverruled = (base: Hours, mine: Hours, theirs: Hours): boolean =>
  compareSides(onOneDay([base, mine, theirs])).stretches.some(
    ({ isContested, isOwn }) => isContested && !isOwn,
  )

/**
 * Joins what two sides have made of the same entries. Each moment is as the side has it that changed it. Where both did,
 * it belongs to what began later: who takes a break by one device and goes on with other work by another has done both,
 * one after the other. So no time is lost, and none counts twice. Without a `base` both have made everything.
 */
export function mergeEntries(...given: Sides): Entry[] {
  const sides = onOneDay(given)
  const [base, mine, theirs] = sides
  if (base && haveSameEntries(theirs, base)) return [...(mine.activityTimes ?? [])]
  if (base && haveSameEntries(mine, base)) return [...(theirs.activityTimes ?? [])]
  const { written, stretches } = compareSides(sides)
  const merged: Span[] = []
  for (const { from, to, spans } of stretches)
    for (const span of spans) {
      const earlier = merged.find((part) => part.name === span.name && part.to === from)
      if (earlier) earlier.to = to
      else merged.push({ ...span, from, to })
    }
  const timed = merged.map(({ entry, from, to }) => {
    const startAt = written.get(from)!
    return { ...entry, timeRange: { startAt, endAt: written.get(to) ?? startAt } }
  })
  return [...untimed([base ?? {}, mine, theirs]), ...timed]
}

/** Breaks of which only the minutes are known: as the one says who has changed them. */
function untimed(versions: readonly Hours[]): readonly Entry[] {
  const [base, mine, theirs] = versions.map(({ activityTimes }) =>
    (activityTimes ?? [])
      .filter(({ timeRange }) => !timeRange)
      .map(({ activityId, minutes }) => ({ activityId, minutes, timeRange: null })),
  )
  const isChanged = JSON.stringify(mine) !== JSON.stringify(base)
  return (isChanged ? mine : theirs)!
}
