import { decodeEntityId, graphOperationsOf } from '#/offline/queue/lookups'
import type { QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { contextOf } from '#/offline/queue/running'
import { t } from '#/foundation/texts/translator'
import { rawRecord } from '#/data/dashboard/cache/rawRecord'
import { earliestStart, latestEnd } from '#/util/timeRanges'
import { cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  type AddTimesheetInput,
  saveDailyLogTimesheet,
  type SavedTimesheetFragment,
  updateDailyLogTimesheet,
  type UpdateTimesheetInput,
} from '#/data/dashboard/documents'
import type { Request } from '#/data/dashboard/mutationServices'
import { serverIdOf } from '#/data/dashboard/serverIds'
import { takesWriteKeys } from '#/data/endpoints/endpoints'
import { versionAtBeginning } from '../editing'
import { areHoursOverruled, haveSameEntries } from '../merging/mergeEntries'
import {
  formatHours,
  isSameVersion,
  mergeTimesheets,
  type TimesheetVersion,
  toServerVersion,
  versionOf,
} from '../merging/mergeTimesheets'
import type { Whole } from '../record/fields'
import { isOthers } from '../record/isOthers'
import { toLocalTimeRange } from '../record/timeInputs'
import { fetchOne, fetchPlace, followToNewDay, moveToDay, shiftOf } from './fetchSaved'
import { findLoose, findWritten, mayBeLeftBy } from './looseTimesheets'
import { checkOtherDevicesSoon } from './checkOtherDevices'
import { inputOf, isCreate, tellTimesheetId } from './queuedTimesheets'
import { noteRequest, withLatestWrite } from './replacedWrites'
import { isMadeKnowing, noteWarning } from './warnings'

type Saved = SavedTimesheetFragment

/**
 * What is sent for a change of a timesheet. The worker may have gone on by another device, or the office corrected
 * something: a list of entries as this screen knew it would erase that. So the server is asked first, and gets what both
 * sides have made of the timesheet.
 */
export const toRequest = (change: QueuedGraphOperation, isRefused: boolean): Promise<Request> =>
  isCreate(change.operation) ? toCreate(change, isRefused) : toUpdate(change)

/** `refusal`: in the words of the moment, where the warning itself is not what the worker reads. */
function warn(record: string, warning: string, refusal = warning): Request {
  noteWarning(record, warning)
  checkOtherDevicesSoon(record)
  return { mutation: updateDailyLogTimesheet, variables: {}, refusal }
}

async function toCreate(change: QueuedGraphOperation, isRefused: boolean): Promise<Request> {
  const { operation, cacheId: record, isRepeated } = change
  const joined = isRepeated && (await findChanged(change))
  if (joined) return join(change, operation.base as TimesheetVersion, joined)
  const input = inputOf(operation)
  const { checkedInAt, activityTimes } = input
  const place = input.allocationId ? await fetchPlace(String(input.allocationId), input) : undefined
  // An earlier try may have gone without its shift.
  const isLoose = !place || (place.isGone && !place.saved)
  const arrived = isLoose && isRepeated && !takesWriteKeys && (await findLoose(change))
  if (arrived) {
    tellTimesheetId(record, arrived.timesheetId!)
    moveToDay(record, arrived.date)
    return { mutation: saveDailyLogTimesheet, variables: {}, isThere: true }
  }
  const saved = place ? place.saved : await findWritten(change)
  if (!saved?.timesheetId) {
    // Hours that were tracked count by themselves.
    const other = place && !checkedInAt ? await findWritten(change) : undefined
    const overlap = other && t('timesheet.overlappingDailyLogActivity', hoursIn(toServerVersion(other)!))
    if (overlap && !isMadeKnowing(change, overlap)) return warn(record, overlap)
    // What was worked counts, whatever has become of the shift.
    const isAnotherTry = isRefused && !!place?.isGone && !activityTimes?.some(isOpen)
    const shift = isAnotherTry ? withoutShift : { allocationId: place?.allocationId }
    return { mutation: saveDailyLogTimesheet, variables: { input: { ...input, ...shift } }, isAnotherTry }
  }
  // The shift was begun by another device as well: it stays one timesheet.
  const there = toServerVersion(saved)!
  // What is tracked goes on, but only for its own shift.
  const isTracked = !!saved.trackingAllocation?.checkedInAt || !!there.activityTimes?.some(isOpen)
  const isWritten = !place || !isTracked
  const isLeft = isRepeated && mayBeLeftBy(change, saved)
  // By hand here as well as there, be it by the worker's other device.
  const isTyped = !checkedInAt && !isLeft && (isOthers(saved) || isWritten)
  const isSame = haveSameEntries({ activityTimes }, there)
  const warning = changedByOther(there)
  const isUnseen = isTyped && !isSame && !isMadeKnowing(change, warning)
  if (isWritten && (activityTimes?.every(isOpen) || isUnseen))
    return warn(record, warning, isTyped ? warning : t('timesheet.writtenAlready'))
  tellTimesheetId(record, saved.timesheetId)
  const begun = isTyped && { ...versionAtBeginning(cacheKey(record)), activityTimes: there.activityTimes }
  if (begun) noteBase(change, saved.timesheetId, begun)
  // What others have made of it since its first try is no other word than the worker's.
  const before = isLeft && isOthers(saved) ? versionOf(input) : begun
  const theirs = checkedInAt ? withoutProposal(saved, String(input.allocationId)) : saved
  // What says the same is left alone, with the signatures under it.
  return join({ ...change, isRepeated: isRepeated || !place }, before || {}, theirs)
}

/** From now on a create changes hours that were there: its next try finds them again, whatever others make of them. */
function noteBase(
  { cacheId: record, queueId, operation }: QueuedGraphOperation,
  timesheetId: number,
  base: TimesheetVersion,
): void {
  const data = { operation: { ...operation, base, variables: { ...operation.variables, timesheetId } } }
  graphOperationsOf(record)
    .find((change) => contextOf(change).queueId === queueId)
    ?.send({ type: 'UPDATE_OPERATION_CONTEXT', data })
}

const isSameMoment = (one: unknown, other: unknown) => Date.parse(String(one)) === Date.parse(String(other))

/**
 * A supervisor may take over the planned hours for the whole crew, and touch nothing. Who was there when is what was
 * tracked; only a break may be more than the plan.
 */
function withoutProposal(saved: Saved, allocationId: string): Saved {
  const entries = saved.activities ?? []
  const shift = shiftOf(allocationId)
  const isProposed =
    isOthers(saved) &&
    !saved.modifiedBy &&
    isSameMoment(earliestStart(entries), shift?.startAt) &&
    isSameMoment(latestEnd(entries), shift?.endAt)
  return isProposed
    ? { ...saved, activities: entries.filter(({ __typename: type }) => type === 'Break') }
    : saved
}

const withoutShift = {
  allocationId: undefined,
  checkedInAt: undefined,
  timezone: undefined,
  checkout: undefined,
} satisfies Partial<AddTimesheetInput>

const hoursIn = ({ activityTimes }: TimesheetVersion) => formatHours(activityTimes)
const changedByOther = (there: TimesheetVersion) => t('timesheet.changedByOther', hoursIn(there))

const isOpen = ({ timeRange }: Entry) => !!timeRange && timeRange.startAt === timeRange.endAt

/** What the server has by now of the timesheet from which a change was made, also where the office has moved it. */
async function findChanged({ operation, cacheId: record }: QueuedGraphOperation): Promise<Saved | undefined> {
  if (!operation.base) return undefined
  const timesheetId = decodeEntityId(String(serverIdOf(record, operation.variables)))
  const date = rawRecord(dashboardCache(), record)?.date ?? operation.whileNew?.date
  const saved = await fetchOne(timesheetId, date)
  const newDay = saved ? undefined : await followToNewDay(record, timesheetId, date)
  return newDay ? fetchOne(timesheetId, newDay) : saved
}

async function toUpdate(change: QueuedGraphOperation): Promise<Request> {
  const { operation, cacheId: record } = change
  const timesheetId = serverIdOf(record, operation.variables)
  const saved = await findChanged(change)
  const base = operation.base as TimesheetVersion
  const signer = saved && unseenSigner(change, base, saved)
  if (signer) return warn(record, signer, t('decision.changed'))
  if (saved) return join(change, base, saved)
  return { mutation: updateDailyLogTimesheet, variables: { ...operation.variables, timesheetId } }
}

/** What the client has signed is taken back by any change: whoever makes one has to know of it. */
function unseenSigner(change: QueuedGraphOperation, { client }: TimesheetVersion, saved: Saved) {
  const signer = saved.clientSignatureName
  const own = inputOf(change.operation).submit?.clientSignatureName
  const isKnown = !signer || [client, own].includes(signer) || isMadeKnowing(change, signer)
  return isKnown ? undefined : signer
}

const isAfter = ({ timeRange }: Entry, moment: string) =>
  !!timeRange && Date.parse(timeRange.startAt) > Date.parse(moment)

/** What was changed here since `base` and what was changed elsewhere, as one update. */
function join(change: QueuedGraphOperation, base: TimesheetVersion, saved: Saved): Request {
  const { cacheId: record, operation, isRepeated } = change
  const input = inputOf(operation)
  const { checkout, submit, coordinates } = input
  const there = toServerVersion(saved)!
  // The answer was lost: what others have changed since then, they have changed in what was signed.
  const isSubmitted = isRepeated && !!submit && isSameMoment(submit.submittedAt, saved.completedAt)
  if (isSubmitted) return { mutation: updateDailyLogTimesheet, variables: {}, isThere: true }
  const isWritten = isOthers(saved) || !saved.trackingAllocation?.checkedInAt
  const theirs = { ...withLatestWrite(record, saved), isWritten }
  const warning = changedByOther(there)
  const own = { ...versionOf(input), isMeant: isMadeKnowing(change, warning) }
  if (isOthers(saved) && base.activityTimes && areHoursOverruled(base, own, theirs))
    return warn(record, warning)
  const joined = mergeTimesheets(base, own, theirs)
  noteRequest(record, there, joined)
  const { leftAt: _, activityTimes, assetTimes, ...merged } = joined
  const isBackAtWork = checkout && activityTimes!.some((entry) => isAfter(entry, checkout.checkedOutAt))
  // Who signs on the page is asked there. A signature that waited on the device comes under nothing else than what was signed,
  // and without it nothing may be left to send: then nobody but the others has changed the timesheet.
  const isAsSigned = !submit || isSameVersion({ ...joined, leftAt: null }, { ...own, leftAt: null })
  const isThere = (isAsSigned ? isRepeated && !submit : true) && isSameVersion(joined, there)
  // What stays somebody else's is theirs: its worker can't sign it on its page any more.
  const objection = t(
    isThere && isOthers(saved) ? 'timesheet.correctedUnsigned' : 'timesheet.changedElsewhere',
  )
  return {
    mutation: updateDailyLogTimesheet,
    variables: {
      timesheetId: saved.timesheetId,
      input: {
        ...merged,
        activityTimes: withZones(activityTimes),
        assetTimes: withZones(assetTimes),
        coordinates,
        allocationId: saved.trackingAllocation?.trackingAllocationId,
        // Who has gone on with the work elsewhere has not left, and who never came can't leave.
        checkout: isBackAtWork || !saved.trackingAllocation?.checkedInAt ? undefined : checkout,
        submit: isAsSigned ? submit : undefined,
      } satisfies Whole<UpdateTimesheetInput>,
    },
    isAnew: true,
    isThere,
    objection: isAsSigned ? undefined : objection,
  }
}

const withZones = <Item extends Pick<Entry, 'timeRange'>>(items: readonly Item[] | null = []): Item[] =>
  items!.map((item) => ({ ...item, timeRange: item.timeRange && toLocalTimeRange(item.timeRange) }))
type Entry = NonNullable<TimesheetVersion['activityTimes']>[number]
