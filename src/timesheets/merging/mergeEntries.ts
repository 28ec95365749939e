import { DateTime } from 'luxon'
import type { ActivityTimeInput } from '#/data/dashboard/documents'

type Entry = ActivityTimeInput

/** A timed entry on the line of time; one that runs has no end yet. */
interface Span {
  entry: Entry
  /** The same entry in another version has the same name, however long it is there. */
  name: string
  from: number
  to: number
}

const instant = (text: string) => DateTime.fromISO(text).startOf('second').toMillis()

function spansOf(entries: readonly Entry[]): Span[] {
  const spans = entries.flatMap((entry) => {
    if (!entry.timeRange) return []
    const [from, end] = [instant(entry.timeRange.startAt), instant(entry.timeRange.endAt)]
    return { entry, name: `${from} ${entry.activityId}`, from, to: end > from ? end : Infinity }
  })
  const latest = Math.max(...spans.map(({ from }) => from))
  // Only the latest can run: another one without a length is nothing.
  return spans.filter(({ from, to }) => to < Infinity || from === latest)
}

const namesOf = (spans: readonly Span[]) =>
  spans
    .map(({ name }) => name)
    .sort()
    .join()

/** The same times with the same activities, however they are written. */
export const haveSameEntries = (one: readonly Entry[], other: readonly Entry[]): boolean => {
  const textOf = (entries: readonly Entry[]) =>
    namesOf(spansOf(entries).map((span) => ({ ...span, name: `${span.name} ${span.to}` })))
  return textOf(one) === textOf(other) && JSON.stringify(untimedOf(one)) === JSON.stringify(untimedOf(other))
}

/** What a version says of a moment, and since when that holds. */
function stateAt(spans: readonly Span[], moment: number) {
  const here = spans.filter(({ from, to }) => from <= moment && moment < to)
  const since = here.length > 0 ? here.map(({ from }) => from) : spans.map(({ to }) => (to > moment ? 0 : to))
  return { here, names: namesOf(here), since: Math.max(0, ...since) }
}

/**
 * Joins what two sides have made of the same entries. Each moment is as the side has it that changed it. Where both did,
 * it belongs to what began later: who takes a break by one device and goes on with other work by another has done both,
 * one after the other. So no time is lost, and none counts twice.
 */
export function mergeEntries(
  base: readonly Entry[],
  mine: readonly Entry[],
  theirs: readonly Entry[],
): Entry[] {
  const [before, own, others] = [spansOf(base), spansOf(mine), spansOf(theirs)]
  const all = [...others, ...own, ...before]
  const moments = [...new Set(all.flatMap(({ from, to }) => [from, to]))].sort((a, b) => a - b)
  const merged: Span[] = []
  moments.slice(0, -1).forEach((from, i) => {
    const [was, here, there] = [before, own, others].map((spans) => stateAt(spans, from)) as [
      State,
      State,
      State,
    ]
    const isOwn = here.names !== was.names && (there.names === was.names || here.since > there.since)
    for (const span of (isOwn ? here : there).here) {
      const to = moments[i + 1]!
      const earlier = merged.find((part) => part.name === span.name && part.to === from)
      if (earlier) earlier.to = to
      else merged.push({ ...span, from, to })
    }
  })
  return [...untimed(base, mine, theirs), ...merged.map((span) => toEntry(span, all))]
}
type State = ReturnType<typeof stateAt>

/** With its times as one of the versions has written them. */
function toEntry({ entry, from, to }: Span, all: readonly Span[]): Entry {
  const written = (moment: number) =>
    all.find((span) => span.from === moment)?.entry.timeRange!.startAt ??
    all.find((span) => span.to === moment)!.entry.timeRange!.endAt
  const startAt = written(from)
  return { ...entry, timeRange: { startAt, endAt: to === Infinity ? startAt : written(to) } }
}

/** Breaks of which only the minutes are known: as the one says who has changed them. */
function untimed(...versions: (readonly Entry[])[]): readonly Entry[] {
  const [base, mine, theirs] = versions.map(untimedOf)
  const isChanged = JSON.stringify(mine) !== JSON.stringify(base)
  return (isChanged ? mine : theirs)!
}
const untimedOf = (entries: readonly Entry[]) =>
  entries
    .filter(({ timeRange }) => !timeRange)
    .map(({ activityId, minutes }) => ({ activityId, minutes, timeRange: null }))
