import { DataStore } from '../stores/DataStore'
import type { EntityId } from '../stores/entityTypes'
import { PagedStore } from '../stores/PagedStore'
import { MessageService } from '#/util/MessageService'
import { t } from '#/foundation/texts/translator'
import { unsentRecords } from '../offline/lists/keepUnsent'
import { updateIfThereIsRoom, updateOfflineList } from '../offline/lists/updateOfflineList'
import { currentId } from '#/offline/adoptedIds'
import { isServerId } from '#/offline/isServerId'
import { OfflineStore } from '#/offline/OfflineStore'
import { recordName } from '#/offline/queue/operationKinds'
import { queueOfflineAction } from '#/offline/queue/queueOfflineAction'
import { formatFullDate } from '#/util/dateFormatters'
import { nextMillisId } from '#/util/ids'
import { inThisSession } from '#/state/session'
import { sessionVar } from '#/util/sessionVar'
import { isMe } from '#/state/isMe'
import { repeatable, type FetchOptions, type Once } from '../../clients/ApiClient'
import { takesWriteKeys } from '../../endpoints/endpoints'
import { type FirstTry, sendOnce, type Sending, type Write } from '#/data/writing/sendOnce'
import { tries, type Try } from '#/data/writing/tries'
import { success, type ApiResult } from '../../clients/ApiResult'
import { getCommandClient } from '../../clients/clients'
import { reportApiError } from '../../clients/reportApiError'
import {
  changesSince,
  essenceOf,
  fieldText,
  hasAll,
  isArrived,
  type Essence,
  type OfflineTimesheet,
} from '../offline/timesheetFields'
import { isRefused } from '../offline/outcome'
import { changeOfflineTimesheet, makeOfflineTimesheet } from '../offline/timesheetRecords'
import type { TimesheetChange, TimesheetPayload } from './payloads'
import { getTimesheet } from '../reads'
import { timesheetFragment } from '../records'
import { descending } from '../fetching/ListQueryParams'
import { ask } from './findArrived'

/** One command tells one offset: all that goes out in it was worked by one clock. See `commandsFor`. */
const inCommand = <Options extends FetchOptions>(
  timesheets: readonly Partial<TimesheetPayload>[],
  options?: Options,
) => ({
  body: {
    items: timesheets.map(({ utcOffset: _offset, ...item }) =>
      item.id ? { ...item, id: Number(item.id) } : item,
    ),
  },
  fetchOptions: { ...options, utcOffset: timesheets[0]?.utcOffset } as Options,
})

interface Command {
  timesheets: TimesheetPayload[]
  draft: string
}

/** Sites lie on both sides of a border, and days on both sides of a change of clocks: each offset has its own command. */
function commandsFor(timesheets: readonly TimesheetPayload[], draft: string): Command[] {
  const commands = new Map<number | undefined, Command>()
  for (const timesheet of timesheets) {
    const { utcOffset } = timesheet
    const command = commands.get(utcOffset)
    if (command) command.timesheets.push(timesheet)
    else
      commands.set(utcOffset, {
        timesheets: [timesheet],
        draft: commands.size > 0 ? `${draft} ${utcOffset}` : draft,
      })
  }
  return [...commands.values()]
}

export const putTimesheets = async ({
  timesheets,
  fetchOptions,
  reportError = true,
}: {
  timesheets: readonly TimesheetChange[]
  fetchOptions?: FetchOptions
  reportError?: boolean
}): Promise<TimesheetsAnswer> => {
  const here = inThisSession()
  const command = inCommand(timesheets, fetchOptions)
  await here(layOverKnown(timesheets, (known, made) => ({ ...known, sent: [...(known.sent ?? []), made] })))
  const answer: TimesheetsAnswer = await here(
    getCommandClient().put('/timesheets', command.body, false, command.fetchOptions),
  )
  // Only the server knows some reasons, like a diary that the client has signed: they are its user's to read.
  if (reportError && !answer.success)
    void reportApiError({ error: answer.error, showRawError: isRefused(answer) })
  return answer
}

/** For what the device knows of the timesheets: `made` is what a change makes of one, as the server then has it. */
function layOverKnown(
  changes: readonly TimesheetChange[],
  keep: (known: OfflineTimesheet, made: OfflineTimesheet) => OfflineTimesheet,
): Promise<void> {
  const withItsChange = (known: OfflineTimesheet) => {
    const change = changes.find(({ id }) => Number(id) === known.id)
    if (!change) return known
    const { changes: _changes, before: _before, sent: _sent, ...made } = changeOfflineTimesheet(known, change)
    return keep(known, made)
  }
  for (const { id } of changes) {
    const shown = DataStore.timesheets.get(id)
    if (shown) DataStore.timesheets.updateItem(id, withItsChange(shown))
  }
  return updateIfThereIsRoom('timesheets', (records) => records.map(withItsChange))
}

const listOf = (userId: number) => (isMe({ id: userId }) ? 'Timesheets' : 'SupervisorTimesheets')

/** What a first try has left, whatever others have made of it since. */
async function findTimesheet(
  sent: Essence,
  { arrived, before, others }: Partial<FirstTry> = {},
): Promise<OfflineTimesheet | undefined> {
  const exact = { submitted_date: sent.submitted_date, user_id: sent.user }
  const rows = await ask(listOf(Number(sent.user)), timesheetFragment, { exact })
  return rows
    .filter(({ id }) => !others?.includes(id) && !(id <= Number(before)))
    .find((row) =>
      // Its hours don't tell whether a correction has come as well.
      arrived ? hasAll(row, sent) : isArrived(row, sent, before !== undefined),
    )
}

const dayOf = ({ submitted_date }: { readonly submitted_date?: unknown }) =>
  String(submitted_date).slice(0, 10)

/**
 * What a first try may have left where the office has moved it to another day since: made after that, with the same hours. Only
 * its writer knows whether it is theirs.
 */
async function findMoved(sent: Essence, { before, others }: FirstTry): Promise<OfflineTimesheet | undefined> {
  if (before === undefined) return undefined
  const given = { exact: { user_id: sent.user }, options: { order_by: descending('id'), limit: 50 } }
  const rows = await ask(listOf(Number(sent.user)), timesheetFragment, given)
  const unanswered = (await tries.read()).filter(
    ({ write, record }) => write === olderTimesheets.name && !record,
  )
  const days = unanswered.flatMap(({ content }) => (content as readonly Essence[]).map(dayOf))
  return rows.findLast(
    (row) =>
      row.id > Number(before) &&
      !others?.includes(row.id) &&
      !days.includes(dayOf(row)) &&
      isArrived(row, sent, false),
  )
}

/** Of the timesheets that are there for these workers or their crew: what comes later has a higher one. */
async function newestId(items: readonly TimesheetPayload[]): Promise<number> {
  const lists = new Set(items.map(({ user }) => listOf(Number(user.id))))
  const options = { order_by: descending('id'), limit: 1 }
  const newest = await Promise.all([...lists].map((list) => ask<{ id: number }>(list, 'id', { options })))
  return Math.max(0, ...newest.flat().map(({ id }) => id))
}

/** Which of those that went out together a timesheet is now. That of another shift is never a correction. */
const formerOf = <Sent>(
  all: readonly Sent[],
  essence: (one: Sent) => Essence,
  now: Essence,
  isAlone: boolean,
) => {
  const marks = ['allocation', 'user', 'submitted_date'] as const
  const needed = all.length === 1 && isAlone ? marks.slice(0, 1) : marks
  return all.find((one) => needed.every((name) => essence(one)[name] === now[name]))
}

/** `sent`: as it went out first. `movedTo`, `hours`: the day and the times that it has by now, where these are others. */
type TimesheetsAnswer = ApiResult<{ id: number; sent?: Essence; movedTo?: string; hours?: string }[]>

function postTimesheets(items: readonly TimesheetPayload[], options: Once): Promise<TimesheetsAnswer> {
  const { body, fetchOptions } = inCommand(items, options)
  return getCommandClient().post('/timesheets', body, !options.isQuiet, undefined, fetchOptions)
}

const olderTimesheets: Write<readonly TimesheetPayload[], TimesheetsAnswer, readonly Essence[]> = {
  name: 'olderTimesheets',
  essence: (items) => items.map(essenceOf),
  before: (items) => (takesWriteKeys ? undefined : newestId(items)),
  async find(items, first) {
    const find = async (sent: Essence) => {
      const there = await findTimesheet(sent, first)
      if (there) {
        const hours = isArrived(there, sent, false) ? undefined : fieldText('activities', there)
        return { id: there.id, sent, hours }
      }
      const moved = first.arrived ? undefined : await findMoved(sent, first)
      return moved && { id: moved.id, sent, movedTo: dayOf(moved) }
    }
    const found = await Promise.all(items.map(find))
    // One command is carried out as a whole or not at all.
    return found.every((one) => !!one) ? success(found) : undefined
  },
  isAnonymous(_sent, { body }) {
    const other = body?.find(({ movedTo, hours }) => movedTo || hours)
    if (!other) return false
    const { sent, movedTo, hours } = other
    const day = formatFullDate(dayOf(sent!))
    return movedTo
      ? t('timesheet.moved', day, formatFullDate(movedTo))
      : t('timesheet.otherHours', day, hours!)
  },
  async correct({ body }, items, options) {
    const known = items.map((item) => ({
      item,
      former: formerOf(body!, ({ sent }) => sent!, essenceOf(item), items.length === 1),
    }))
    const others = known.flatMap(({ item, former }) => (former ? [] : [item]))
    const added = others.length > 0 ? await postTimesheets(others, options) : undefined
    if (added && !added.success) return added
    // Others may have corrected the rest meanwhile.
    const timesheets = known.flatMap(({ item, former }) =>
      former
        ? [
            {
              ...changesSince(former.sent!, item),
              ...(former.movedTo && { submitted_date: former.movedTo }),
              id: former.id,
              user: item.user,
            },
          ]
        : [],
    )
    return timesheets.length > 0 ? putTimesheets({ timesheets, reportError: !options.isQuiet }) : added!
  },
  async isGone({ body }) {
    const left = body!.map(({ id, sent }) => getTimesheet.anew(id, !isMe({ id: Number(sent!.user) })))
    return (await Promise.all(left)).every((one) => !one)
  },
  send: postTimesheets,
  // Two of one day may both have the usual hours, which their worker has not touched.
  recordOf: ({ body }) => body?.map(({ id }) => id),
}

/**
 * The timesheets that unanswered tries of a form have left at the server: the next one corrects them. `withAnswered`: also
 * those of which the device has heard, for a draft that makes no others.
 */
export async function arrivedFrom(draft: string, withAnswered = false): Promise<number[]> {
  // Each command has had a name of its own, which begins like that of the form.
  const isOfForm = (one: Try) => one.write === olderTimesheets.name && `${one.draft} `.startsWith(`${draft} `)
  const tried = (await tries.read()).filter(isOfForm)
  const answered = withAnswered ? tried.flatMap(({ record }) => record ?? []) : []
  const found = await Promise.all(
    tried
      .filter(({ record }) => !record)
      .flatMap(({ content, before }) =>
        (content as readonly Essence[]).map((sent) => findTimesheet(sent, { before })),
      ),
  )
  return [...answered.map(Number), ...found.flatMap((timesheet) => timesheet?.id ?? [])]
}

/** What the other drafts of this device have become. */
export const writtenHere = async (draft: string): Promise<number[]> =>
  (await tries.others(olderTimesheets.name, draft)).map(Number)

/** One command for all of them. */
export const sendTimesheets = (
  items: readonly TimesheetPayload[],
  sending: Sending,
): Promise<TimesheetsAnswer> => sendOnce(olderTimesheets, items, sending)

/**
 * Test for `success` true: a failure gives the bare error, and the user has read of it. `draft`: of the form in which they
 * were written. `onTaken` hears of those that have arrived, also when the others have not.
 */
export async function createTimesheets(
  timesheets: readonly TimesheetPayload[],
  draft: string,
  onTaken?: (taken: readonly TimesheetPayload[]) => void,
): Promise<{ success?: boolean; error?: unknown }> {
  if (OfflineStore.isOffline) return keepOnce(timesheets, draft)
  const here = inThisSession()
  let answer: TimesheetsAnswer = success([])
  for (const command of commandsFor(timesheets, draft)) {
    answer = await here(sendTimesheets(command.timesheets, { draft: command.draft }))
    if (!answer.success) {
      MessageService.addMessage({ text: t('timesheet.error'), variant: 'error' })
      return answer.error as { success?: undefined }
    }
    onTaken?.(command.timesheets)
  }
  PagedStore.timesheets.flushCache()
  return answer
}

/** Those that were on the screen in this session. */
export const seenTimesheets = (): number[] => [...DataStore.timesheets.items.keys()].map(Number)

/** By the form. */
const beingKept = sessionVar(() => new Map<string, Promise<void>>())

/** A further tap does nothing. */
async function keepOnce(timesheets: readonly TimesheetPayload[], draft: string) {
  const all = beingKept()
  if (!all.has(draft))
    all.set(
      draft,
      keep(timesheets, draft).finally(() => all.delete(draft)),
    )
  await all.get(draft)
  return { success: true, error: null }
}

/** All of them or none: whoever hears of a failure writes them again. */
async function keep(timesheets: readonly TimesheetPayload[], draft: string): Promise<void> {
  const payloads = timesheets.map((timesheet) => ({ ...timesheet, id: nextMillisId() }))
  for (const command of commandsFor(payloads, draft)) await handOver(command.draft, command.timesheets)
  const seen = seenTimesheets()
  const records = payloads.map((payload) => ({ ...makeOfflineTimesheet(payload), seen }))
  await updateOfflineList('timesheets', (stored) => [...records.toReversed(), ...stored])
  for (const record of records) await queue('timesheetCreate', record)
  for (const record of records) await linkToAllocation(record)
  PagedStore.timesheets.clearPagedKeys()
}

/** What may have arrived from the form is looked for by each of its records, which go on one by one. */
async function handOver(draft: string, records: readonly TimesheetPayload[]): Promise<void> {
  const whole = await tries.find(olderTimesheets.name, draft, records.map(essenceOf))
  if (!whole) return
  const sent = whole.content as readonly Essence[]
  const isPart = sent.length > 1
  for (const record of records) {
    const part = formerOf(sent, (one) => one, essenceOf(record), records.length === 1)
    const id = isPart ? crypto.randomUUID() : whole.id
    if (part) await tries.keep({ ...whole, id, isPart, draft: String(record.id), content: [part] })
  }
  await tries.forget(whole)
}

/** What went beside an earlier change that still waits would be overtaken by it. */
export const mustWait = (id: EntityId): boolean =>
  OfflineStore.isOffline || !isServerId(currentId(id)) || unsentRecords().has(recordName('timesheet', id))

/** What has to wait is compared with the server's when it goes out; else the caller has done so. */
export async function updateTimesheets(
  timesheets: TimesheetChange | readonly TimesheetChange[],
): Promise<TimesheetsAnswer | { success: true }> {
  const items = ([timesheets].flat() as TimesheetChange[]).map((item) => ({
    ...item,
    id: currentId(item.id),
  }))
  const here = inThisSession()
  if (!items.some(({ id }) => mustWait(id))) {
    const answer = await here(putTimesheets({ timesheets: items }))
    if (answer.success) await here(layOverKnown(items, (_, made) => made))
    return answer
  }
  for (const item of items) await here(updateOffline(item))
  return { success: true }
}

/** A supervisor's word on timesheets of the crew. */
export async function approveTimesheets(items: readonly { id: number }[]): Promise<TimesheetsAnswer> {
  const answer = await getCommandClient().post<{ id: number }[]>(
    '/timesheets/approve',
    { items },
    true,
    undefined,
    repeatable,
  )
  if (answer.success) for (const { id } of items) DataStore.timesheets.updateItem(id, { is_approved: true })
  return answer
}

async function updateOffline(change: TimesheetChange): Promise<void> {
  let record!: OfflineTimesheet
  await updateOfflineList('timesheets', (stored) => {
    // The server may have given it an id while this waited for its turn.
    const id = Number(currentId(change.id))
    const known = stored.find((one) => Number(currentId(one.id)) === id)
    record = changeOfflineTimesheet(known ? { ...known, id } : DataStore.timesheets.get(id), {
      ...change,
      id,
    })
    return known ? stored.map((one) => (one === known ? record : one)) : [record, ...stored]
  })
  DataStore.timesheets.updateItem(record.id, record)
  await queue('timesheetUpdate', record)
}

const queue = (action: 'timesheetCreate' | 'timesheetUpdate', { id, submitted_date }: OfflineTimesheet) =>
  queueOfflineAction({
    action,
    entityId: String(id),
    title: t('offline.timesheetTitle', submitted_date ?? ''),
  })

/** The shift shows its timesheet, be it one's own or one of the crew's. */
async function linkToAllocation(record: OfflineTimesheet): Promise<void> {
  if (!record.allocation) return
  const id = Number(record.allocation.id)
  const timesheet = record as never
  let isLinked = false
  await updateIfThereIsRoom('allocations', (allocations) => {
    const allocation = allocations.find((one) => one.id === id)
    if (!allocation) return allocations
    isLinked = true
    DataStore.allocations.updateItem(id, { timesheet })
    return [{ ...allocation, timesheet }, ...allocations.filter((other) => other !== allocation)]
  })
  if (isLinked) return
  await updateIfThereIsRoom('allocationsMyTeam', (crews) => {
    const crew = crews.find(({ my_team }) => my_team.some((member) => member.id === id))
    if (!crew) return crews
    const my_team = crew.my_team.map((member) => (member.id === id ? { ...member, timesheet } : member))
    DataStore.allocationsMyTeam.updateItem(crew.id, { my_team })
    return [{ ...crew, my_team }, ...crews.filter((other) => other !== crew)]
  })
}
