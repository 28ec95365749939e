import { DateTime } from 'luxon'
import type { ActivityTimeInput } from '#/data/dashboard/documents'

type Entry = ActivityTimeInput

/** What was done in a shift, as one side knows it. */
export interface Hours {
  activityTimes?: readonly Entry[] | null
  /** When the worker has checked out. */
  leftAt?: string | null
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

/** What both sides say of each stretch between two moments that somebody has written. */
function compareSides(base: Hours | undefined, mine: Hours, theirs: Hours) {
  const versions = [base ?? {}, mine, theirs]
  const [before, own, others] = versions.map(spansOf) as [Span[], Span[], Span[]]
  const written = writtenMoments(versions)
  const moments = [...written.keys()].sort((a, b) => a - b)
  const stretches = moments.map((from, i) => ({
    from,
    to: moments[i + 1] ?? Infinity,
    was: base && stateAt(before, base, from),
    here: stateAt(own, mine, from),
    there: stateAt(others, theirs, from),
  }))
  return { written, stretches }
}

type State = ReturnType<typeof stateAt>

/** What was done, whenever it began; that nothing is done has begun with an end. */
const workOf = ({ here, names }: State) =>
  here.length > 0
    ? here
        .map(({ entry }) => entry.activityId)
        .sort()
        .join()
    : names

/** Both sides have changed what was done at some moment, each into something else. */
export const areHoursContested = (base: Hours, mine: Hours, theirs: Hours): boolean =>
  compareSides(base, mine, theirs).stretches.some(({ was, here, there }) => {
    const works = [was!, here, there].map(workOf)
    return new Set(works).size === works.length && here.here.length + there.here.length > 0
  })

/**
 * Joins what two sides have made of the same entries. Each moment is as the side has it that changed it. Where both did,
 * it belongs to what began later: who takes a break by one device and goes on with other work by another has done both,
 * one after the other. So no time is lost, and none counts twice. Without a `base` both have made everything.
 */
export function mergeEntries(base: Hours | undefined, mine: Hours, theirs: Hours): Entry[] {
  if (base && haveSameEntries(theirs, base)) return [...(mine.activityTimes ?? [])]
  if (base && haveSameEntries(mine, base)) return [...(theirs.activityTimes ?? [])]
  const { written, stretches } = compareSides(base, mine, theirs)
  const merged: Span[] = []
  for (const { from, to, was, here, there } of stretches) {
    const isOwn = here.names !== was?.names && (there.names === was?.names || here.since > there.since)
    for (const span of (isOwn ? here : there).here) {
      const earlier = merged.find((part) => part.name === span.name && part.to === from)
      if (earlier) earlier.to = to
      else merged.push({ ...span, from, to })
    }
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
