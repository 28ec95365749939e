import { DataStore } from '../stores/DataStore'
import { PagedStore } from '../stores/PagedStore'
import { MessageService } from '#/util/MessageService'
import { t } from '#/foundation/texts/translator'
import { unsentRecords } from '../offline/lists/keepUnsent'
import { updateOfflineList } from '../offline/lists/updateOfflineList'
import { isServerId } from '#/offline/isServerId'
import { OfflineStore } from '#/offline/OfflineStore'
import type { NewOfflineAction } from '#/offline/queue/queueEvents'
import { queueOfflineAction } from '#/offline/queue/queueOfflineAction'
import type { FetchOptions } from '../../clients/ApiClient'
import type { ApiResult } from '../../clients/ApiResult'
import { getCommandClient } from '../../clients/clients'
import type { OfflineTimesheet } from '../offline/timesheetFields'
import { changeOfflineTimesheet, makeOfflineTimesheet } from '../offline/timesheetRecords'
import { isUnanswered } from '../offline/outcome'
import type { TimesheetChange, TimesheetPayload } from './payloads'
import { nameOfUnanswered, underOneName, wasAmongOthers } from './underOneName'
import { findTimesheet, knownBy, type KnownTimesheet, unlessArrived } from './unlessArrived'

export type TimesheetsAnswer = ApiResult<{ id: number }[]>

/** One command tells one offset: what is written together was worked at one site. */
const inCommand = (timesheets: readonly Partial<TimesheetPayload>[], options?: FetchOptions) => ({
  items: timesheets.map(({ utcOffset: _offset, ...item }) => item),
  fetchOptions: { ...options, utcOffset: timesheets[0]?.utcOffset },
})

export const postTimesheets = (
  items: readonly TimesheetPayload[],
  fetchOptions?: FetchOptions,
  reportError = true,
  /** As they first went out. */
  tried: readonly KnownTimesheet[] = items,
): Promise<TimesheetsAnswer> =>
  unlessArrived(
    fetchOptions,
    async () => {
      const found = await Promise.all(tried.map(findTimesheet))
      // One command is carried out as a whole or not at all.
      return found.every((one) => !!one) ? found : undefined
    },
    () => {
      const command = inCommand(items, fetchOptions)
      return getCommandClient().post(
        '/timesheets',
        { items: command.items },
        reportError,
        undefined,
        command.fetchOptions,
      )
    },
  )

export const putTimesheets = ({
  timesheets,
  fetchOptions,
  reportError = true,
}: {
  timesheets: readonly TimesheetChange[]
  fetchOptions?: FetchOptions
  reportError?: boolean
}): Promise<TimesheetsAnswer> => {
  const command = inCommand(timesheets, fetchOptions)
  return getCommandClient().put('/timesheets', { items: command.items }, reportError, command.fetchOptions)
}

/** What makes it the same timesheet: the worker may have taken a step since. */
const contentOf = (timesheet: TimesheetPayload): object => ({
  ...timesheet,
  checkin_geolocation: undefined,
})

/** Without those that the server has from a try with others among them, of which only the answer was lost. */
async function notArrived(timesheets: readonly TimesheetPayload[]): Promise<readonly TimesheetPayload[]> {
  if (nameOfUnanswered(timesheets.map(contentOf))) return timesheets
  const found = await Promise.all(
    timesheets.map(async (one) => wasAmongOthers(contentOf(one)) && findTimesheet(one)),
  )
  return timesheets.filter((_, at) => !found[at])
}

async function sendNew(timesheets: readonly TimesheetPayload[]): Promise<TimesheetsAnswer> {
  const missing = await notArrived(timesheets)
  if (missing.length === 0) return { success: true, status: 200, body: [] }
  return underOneName(missing.map(contentOf), (options) => postTimesheets(missing, options))
}

/** What a form remembers of its tries until one has succeeded. */
export interface TimesheetDraft {
  /** The server may have these: no answer came. */
  unanswered?: readonly TimesheetPayload[]
}

const textOf = (timesheets: readonly TimesheetPayload[]) => JSON.stringify(timesheets.map(contentOf))

/** What may have arrived goes first, as it was and under its own name; the corrections wait behind it. */
async function correct(
  earlier: readonly TimesheetPayload[],
  timesheets: readonly TimesheetPayload[],
): Promise<void> {
  for (const [at, timesheet] of timesheets.entries()) {
    const id = await createOffline(earlier[at]!)
    const docket = timesheet.docket ?? (earlier[at]!.docket && { image: null })
    await updateOffline({ ...timesheet, ...(docket && { docket }), id })
  }
}

/** Test for `success` true: a failure gives the bare error, and the user has read of it. */
export async function createTimesheets(
  timesheets: readonly TimesheetPayload[],
  draft: TimesheetDraft = {},
): Promise<{ success?: boolean; error?: unknown }> {
  const { unanswered } = draft
  if (unanswered && textOf(unanswered) !== textOf(timesheets)) {
    draft.unanswered = undefined
    await correct(unanswered, timesheets)
    return { success: true, error: null }
  }
  if (OfflineStore.isOffline) {
    for (const timesheet of timesheets) await createOffline(timesheet)
    return { success: true, error: null }
  }
  const answer = await sendNew(timesheets).catch((error: unknown) => ({
    success: false as const,
    status: 503,
    error,
    body: null,
  }))
  if (!answer.success) {
    draft.unanswered = isUnanswered(answer) ? timesheets : undefined
    MessageService.addMessage({ text: t('timesheet.error'), variant: 'error' })
    return answer.error as { success?: undefined }
  }
  PagedStore.timesheets.flushCache()
  return answer
}

export async function updateTimesheets(
  timesheets: TimesheetChange | readonly TimesheetChange[],
): Promise<TimesheetsAnswer | { success: true }> {
  const items = [timesheets].flat() as TimesheetChange[]
  // What went beside an earlier change that still waits would be overtaken by it.
  const unsent = unsentRecords()
  const hasToWait = items.some(({ id }) => !isServerId(id) || unsent.has(`timesheet:${id}`))
  if (!OfflineStore.isOffline && !hasToWait) return putTimesheets({ timesheets: items })
  for (const item of items) await updateOffline(item)
  return { success: true }
}

/** A supervisor's word on timesheets of the crew. */
export async function approveTimesheets(items: readonly { id: number }[]): Promise<TimesheetsAnswer> {
  const answer = await getCommandClient().post<{ id: number }[]>('/timesheets/approve', { items })
  if (answer.success) for (const { id } of items) DataStore.timesheets.updateItem(id, { is_approved: true })
  return answer
}

async function updateOffline(change: TimesheetChange): Promise<void> {
  const id = Number(change.id)
  let record!: OfflineTimesheet
  await updateOfflineList('timesheets', (stored) => {
    const known = stored.find((one) => one.id === id)
    record = changeOfflineTimesheet(known ?? DataStore.timesheets.get(id), change)
    return known ? stored.map((one) => (one === known ? record : one)) : [record, ...stored]
  })
  DataStore.timesheets.updateItem(id, record)
  await queue('timesheetUpdate', record)
}

/** Gives its id on the device. */
async function createOffline(payload: TimesheetPayload): Promise<number> {
  const record = { ...makeOfflineTimesheet(payload), tried: knownBy(payload) }
  await updateOfflineList('timesheets', (stored) => [record, ...stored])
  const content = contentOf(payload)
  const sentAs = nameOfUnanswered([content])
  await queue('timesheetCreate', record, { sentAs, wasAmongOthers: wasAmongOthers(content) })
  if (payload.allocation) await linkToAllocation(Number(payload.allocation.id), record)
  PagedStore.timesheets.clearPagedKeys()
  return record.id
}

const queue = (
  action: 'timesheetCreate' | 'timesheetUpdate',
  { id, submitted_date }: OfflineTimesheet,
  earlier?: Pick<NewOfflineAction, 'sentAs' | 'wasAmongOthers'>,
) =>
  queueOfflineAction({
    action,
    entityId: String(id),
    title: t('offline.timesheetTitle', submitted_date ?? ''),
    ...earlier,
  })

/** The shift shows its timesheet, be it one's own or one of the crew's. */
async function linkToAllocation(id: number, record: OfflineTimesheet): Promise<void> {
  const timesheet = record as never
  let isLinked = false
  await updateOfflineList('allocations', (allocations) => {
    const allocation = allocations.find((one) => one.id === id)
    if (!allocation) return allocations
    isLinked = true
    DataStore.allocations.updateItem(id, { timesheet })
    return [{ ...allocation, timesheet }, ...allocations.filter((other) => other !== allocation)]
  })
  if (isLinked) return
  await updateOfflineList('allocationsMyTeam', (crews) => {
    const crew = crews.find(({ my_team }) => my_team.some((member) => member.id === id))
    if (!crew) return crews
    const my_team = crew.my_team.map((member) => (member.id === id ? { ...member, timesheet } : member))
    DataStore.allocationsMyTeam.updateItem(crew.id, { my_team })
    return [{ ...crew, my_team }, ...crews.filter((other) => other !== crew)]
  })
}
