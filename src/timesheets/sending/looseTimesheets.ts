import { queuedChanges } from '#/offline/queue/lookups'
import type { QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { contextOf } from '#/offline/queue/running'
import { isMe } from '#/state/isMe'
import { cacheId, cacheKey } from '#/data/dashboard/cacheId'
import type { SavedTimesheetFragment as Saved } from '#/data/dashboard/documents'
import { isLocalOnlyId } from '#/util/localIds'
import { findOverlappingRange } from '#/util/timeRanges'
import { knownAtBeginning } from '../editing'
import { type Hours, moveTo } from '../merging/mergeEntries'
import { toServerVersion } from '../merging/mergeTimesheets'
import { isOthers } from '../record/isOthers'
import { knownTimesheets } from './endOtherRunningTimesheets'
import { fetchNewest, fetchSaved } from './fetchSaved'
import { inputOf, isCreate } from './queuedTimesheets'

/* A timesheet without a shift is known again by its worker, day and hours. */

const isInHours = ({ activityTimes }: Hours, { activities }: Saved): boolean =>
  !!activityTimes?.some(({ timeRange }) => timeRange && findOverlappingRange(timeRange, activities ?? []))

export const isMadeSince = ({ sentSince = 0 }: QueuedGraphOperation, { createdBy, createdAt }: Saved) =>
  isMe(createdBy) && Date.parse(createdAt ?? '') >= sentSince

/**
 * What an earlier try of a create may have left there: made by the worker since, in the hours that were sent. Somebody may have
 * corrected them by now.
 */
export const mayBeLeftBy = (change: QueuedGraphOperation, saved: Saved): boolean =>
  isMadeSince(change, saved) && isInHours(inputOf(change.operation), saved)

/** What the other timesheets that were made on this device have become, around a day. */
const madeHere = ({ operation, cacheId: record }: QueuedGraphOperation, date = inputOf(operation).date) =>
  knownTimesheets(String(date))
    .filter(({ id }) => isLocalOnlyId(id) && cacheId('Timesheet', id) !== record)
    .map(({ timesheetId }) => timesheetId)

/** A timesheet that an earlier try has left there. Two of one day can both have the usual hours. */
export async function findLoose(change: QueuedGraphOperation): Promise<Saved | undefined> {
  const others = madeHere(change)
  const isLeft = (saved: Saved) =>
    !saved.trackingAllocation && !others.includes(saved.timesheetId) && mayBeLeftBy(change, saved)
  return (await fetchSaved(inputOf(change.operation).date)).find(isLeft) ?? (await findMoved(change))
}

/** Creates that went out without an answer: the server may have them. */
const unansweredCreates = () =>
  queuedChanges()
    .graphOperationServices.map(contextOf)
    .filter(({ operation, sent }) => sent && isCreate(operation))

const clockTimes = ({ activityTimes }: Hours) =>
  (activityTimes ?? [])
    .flatMap(({ timeRange }) => (timeRange ? [timeRange.startAt, timeRange.endAt] : []))
    .map((time) => time.slice(11, 16))
    .sort()
    .join()

/** On another day it is known by its note, also with other hours. Without one many have the usual hours: all must be the same. */
function isSameWork({ operation }: QueuedGraphOperation, saved: Saved): boolean {
  const input = inputOf(operation)
  const there = toServerVersion(saved)!
  if (!input.comments) return clockTimes(there) === clockTimes(input)
  return !!saved.comments?.includes(input.comments) && isInHours(moveTo(there, input), saved)
}

/** The same where somebody else has moved it to another day since. */
async function findMoved(change: QueuedGraphOperation): Promise<Saved | undefined> {
  const others = unansweredCreates().filter((other) => other.cacheId !== change.cacheId)
  // Hours that are there twice are noticed sooner than those that are lost.
  const mayBeOther = (saved: Saved) =>
    others.some((other) => mayBeLeftBy(other, saved) || isSameWork(other, saved))
  const { date: own } = inputOf(change.operation)
  const mayBeIt = (id: number, date: string) => date !== own && !madeHere(change, date).includes(id)
  for await (const saved of fetchNewest(mayBeIt)) {
    if (Date.parse(saved.createdAt ?? '') < (change.sentSince ?? 0)) return undefined
    const isMoved = isOthers(saved) && isMadeSince(change, saved) && !saved.trackingAllocation
    if (isMoved && isSameWork(change, saved) && !mayBeOther(saved)) return saved
  }
  return undefined
}

/**
 * Who has helped out at a site without a shift may stand in its supervisor's diary already, or have written the same by another
 * device: they have worked these hours there once. What the worker knew of when they began is another timesheet.
 */
export async function findWritten(change: QueuedGraphOperation): Promise<Saved | undefined> {
  const { operation, cacheId: record, isRepeated } = change
  const input = inputOf(operation)
  // Nobody who works a shift is anywhere else.
  const isThere = ({ site }: Saved) =>
    !!input.allocationId ||
    (site?.client?.clientId === input.clientId &&
      (site?.project?.projectId ?? null) === (input.projectId ?? null))
  const known = knownAtBeginning(cacheKey(record))
  const own = madeHere(change)
  const unanswered = unansweredCreates().filter((other) => other.cacheId !== record || isRepeated)
  const isNews = (saved: Saved) =>
    !!known &&
    ![...known, ...own].includes(saved.timesheetId) &&
    !unanswered.some((other) => mayBeLeftBy(other, saved))
  return (await fetchSaved(input.date)).find(
    (saved) =>
      !!saved.createdBy &&
      isThere(saved) &&
      isInHours(input, saved) &&
      (!isMe(saved.createdBy) || isNews(saved)),
  )
}
