/*
 * Keeps a new record from being made twice when the answer to its first try was lost.
 * `unlessArrived` can run a finder before it sends; the finder asks the server through `ask` for
 * rows that could be the record and compares them with what was sent. Undefined means that the
 * record is sent, a body means that it has arrived, and a thrown error means that nobody knows, so
 * nothing is sent. Several comparisons go by the signed-in user in `AppStore`, so that user has to
 * be set.
 */
import { AppStore } from '#/state/stores/AppStore'
import type { FetchOptions } from '../../clients/ApiClient'
import { personalClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { reportApiError } from '../../clients/reportApiError'
import { takesWriteKeys } from '../../endpoints/endpoints'
import { graphqlString } from '../fragment'
import type {
  DigitalDocketCreate,
  FormResultPayload,
  NewFormResultVersion,
  NewVersionAnswer,
  TimesheetPayload,
} from './payloads'

/** The server could not tell whether it has the change. */
const UNKNOWN = 503

/**
 * Sends a new record, unless an earlier try has arrived and only its answer was lost. Servers that take idempotency keys
 * see to this themselves; at all others `find` looks for it and makes the answer anew. `showDialog`: nobody else tells the
 * user when that can't be found out.
 */
export async function unlessArrived<Body, Answer extends QueryResult<Body>>(
  options: FetchOptions | undefined,
  find: () => Promise<Body | undefined>,
  send: () => Promise<Answer>,
  showDialog = false,
): Promise<Answer> {
  // A record that went out along with others is looked for even where the server takes keys.
  // Otherwise a server with keys, or a first try, goes straight to `send`, and an error thrown
  // there reaches the caller as it is.
  if (!options?.wasAmongOthers && (takesWriteKeys || !options?.isRepeated)) return send()
  try {
    const body = await find()
    return body === undefined ? await send() : ({ success: true, status: 200, body } as Answer)
  } catch (error) {
    if (showDialog) void reportApiError({ error })
    // An error from `find` ends here before `send` has run, so no second record can come of it.
    // One thrown by the `send` above becomes the same 503.
    return { success: false, status: UNKNOWN, error, body: null } as Answer
  }
}

export async function ask<Row>(
  field: string,
  type: string,
  selects: string,
  variables: object,
): Promise<Row[]> {
  const query = graphqlString`query getArrived${field}($exact: ${type}_Exact, $range: ${type}_Range, $options: ${type}_Options) {
    ${field}(exact: $exact, range: $range, options: $options) { ${selects} }
  }`
  const answer = await personalClient.query<Record<string, Row[] | null>>(
    { query, variables: { ...variables } },
    false,
  )
  // An empty list would mean that nothing has arrived, and the record would be sent again;
  // throwing stops that.
  if (!answer.success) throw answer.error
  return answer.body[field] ?? []
}

/** What two clocks may be apart. */
const TOLERANCE = 5000
/** Whether a record was made after the first try to send it. */
export const isSince = (time: number, since: number): boolean => time >= since - TOLERANCE

type Named = { id: number } | null

const subjects = ['asset', 'client', 'project', 'supplier', 'worker'] as const

/** All that was sent is there. The addresses of files are others each time. */
function holds(there: unknown, sent: unknown): boolean {
  // Null, undefined and a missing field count as the same; other plain values have to be strictly
  // equal, so 1 and '1' differ.
  if (typeof sent !== 'object' || !sent) return (there ?? null) === (sent ?? null)
  if (typeof there !== 'object' || !there) return false
  // Arrays need the same length, but an object there may have more fields than were sent: { value:
  // 'Yes' } is held by { value: 'Yes', id: 7 }.
  const isAsLong = !Array.isArray(sent) || (Array.isArray(there) && there.length === sent.length)
  const parts = Object.entries(sent).filter(([name]) => name !== 'attachments')
  return isAsLong && parts.every(([name, part]) => holds(Reflect.get(there, name), part))
}

/** A result that says the same has this version already. */
export async function findFormResultVersion(
  sent: NewFormResultVersion,
): Promise<NewVersionAnswer | undefined> {
  type Row = { id: number; modified_by: Named; result_data: object[] } & Record<
    (typeof subjects)[number],
    Named
  >
  const [row] = await ask<Row>(
    'FormResults',
    'FormResult',
    `id modified_by { id } result_data ${subjects.map((name) => `${name} { id }`).join(' ')}`,
    { exact: { id: Number(sent.form_result) } },
  )
  // A subject left undefined in `sent` is not compared, while null becomes 0 and matches a row
  // without one.
  const isThere =
    idOf(row?.modified_by) === Number(AppStore.user?.user_id) &&
    subjects.every((name) => sent[name] === undefined || idOf(row?.[name]) === Number(sent[name])) &&
    holds(row?.result_data, sent.result_data)
  return isThere ? { FormResults: { addNewVersion: { form_result_id: row!.id } } } : undefined
}

export const idOf = (reference: { id?: unknown } | null | undefined) => Number(reference?.id ?? 0)
/**
 * Without a signed-in user the right side is NaN, which equals nothing, so no row counts as one's
 * own.
 */
export const isMine = ({ created_by }: { created_by: Named }) =>
  idOf(created_by) === Number(AppStore.user?.user_id)
export const newestFirst = { order_by: [{ field: 'created_time', direction: 'descending' }], limit: 50 }
export const sameText = (one: string | null | undefined, other: string | null | undefined) =>
  (one || null) === (other || null)

/** A result keeps the second in which it was begun. */
export async function findFormResult({
  form,
  created_time: begun,
}: FormResultPayload): Promise<{ data: { id: number } } | undefined> {
  if (!begun) return undefined
  const rows = await ask<{ id: number; created_time: string; created_by: Named }>(
    'FormResults',
    'FormResult',
    'id created_time created_by { id }',
    { exact: { form_id: form.id }, options: newestFirst },
  )
  // Whole seconds are compared: 08:00:00.000 and 08:00:00.900 are the same, 08:00:01.000 is
  // another.
  const second = (time: string) => Math.floor(Date.parse(time) / 1000)
  const found = rows.find((row) => isMine(row) && second(row.created_time) === second(begun))
  return found && { data: { id: found.id } }
}

/** Files have other addresses there. */
const answersOf = (answers: readonly object[] | null) =>
  JSON.stringify(
    (answers ?? []).map((answer) => [Reflect.get(answer, 'field_id'), Reflect.get(answer, 'value')]),
  )

export async function findDigitalDocket(docket: DigitalDocketCreate) {
  const rows = await ask<{
    id: number
    created_by: Named
    order: Named
    result_data: object[] | null
    signature_name: string | null
  }>('DigitalDockets', 'DigitalDocket', 'id created_by { id } order { id } result_data signature_name', {
    exact: { docket_template_id: docket.docket_template.id },
    options: newestFirst,
  })
  // Rows come newest first, so of several equal dockets the newest is taken. A missing order is 0
  // on both sides.
  const found = rows.find(
    (row) =>
      isMine(row) &&
      idOf(row.order) === idOf(docket.order) &&
      sameText(row.signature_name, docket.signature_name) &&
      answersOf(row.result_data) === answersOf(docket.result_data),
  )
  return found && { DigitalDockets: { create: { id: found.id } } }
}

interface ArrivedTimesheet {
  id: number
  comments: string | null
  allocation: Named
  client: Named
  task: Named
  user: Named
  timesheet_activities: { activity: Named; start_time: string; end_time: string }[] | null
}

/**
 * Cuts out the clock time without converting zones: '2024-05-06T08:00:00+10:00' and '08:00:00'
 * both give '08:00'.
 */
const timeOfDay = (time: string) => (time.includes('T') ? time.slice(11, 16) : time.slice(0, 5))
/**
 * Sorted, so the order of the activities does not matter; one of them becomes '101,08:00,12:00'.
 */
const workOf = (activities: TimesheetPayload['activities'] | ArrivedTimesheet['timesheet_activities']) =>
  JSON.stringify(
    (activities ?? [])
      .map((one) => [idOf(one.activity), timeOfDay(one.start_time), timeOfDay(one.end_time)].join())
      .sort(),
  )

/** What a timesheet is found by. */
export type KnownTimesheet = Pick<
  TimesheetPayload,
  'activities' | 'allocation' | 'client' | 'comments' | 'submitted_date' | 'task' | 'user'
>

export const knownBy = (timesheet: TimesheetPayload): KnownTimesheet => {
  const { activities, allocation, client, comments, submitted_date, task, user } = timesheet
  return { activities, allocation, client, comments, submitted_date, task, user }
}

/** A shift has one timesheet; any other is known by all that it says. */
export async function findTimesheet(sent: KnownTimesheet): Promise<{ id: number } | undefined> {
  const type = idOf(sent.user) === Number(AppStore.user?.user_id) ? 'Timesheet' : 'SupervisorTimesheet'
  const rows = await ask<ArrivedTimesheet>(
    `${type}s`,
    type,
    `id comments allocation { id } client { id } task { id } user { id }
     timesheet_activities { activity { id } start_time end_time }`,
    { exact: { submitted_date: sent.submitted_date?.slice(0, 10), user_id: sent.user.id } },
  )
  // With an allocation nothing else is compared, so a shift's timesheet is found even after its
  // hours were changed. Without one, rows that have an allocation are passed over.
  return rows.find((row) =>
    sent.allocation
      ? idOf(row.allocation) === idOf(sent.allocation)
      : !row.allocation &&
        idOf(row.client) === idOf(sent.client) &&
        idOf(row.task) === idOf(sent.task) &&
        sameText(row.comments, sent.comments) &&
        workOf(row.timesheet_activities) === workOf(sent.activities),
  )
}

/** The timesheet that a check-out has made, when it was this one. */
export async function findCheckOut(allocationId: number, time: string | null | undefined) {
  const [allocation] = await ask<{ check_out_time: string | null; timesheet: Named }>(
    'Allocations',
    'Allocation',
    'id check_out_time timesheet { id }',
    { exact: { id: allocationId } },
  )
  const { check_out_time: there, timesheet } = allocation ?? {}
  // Moments are compared, not text, so the same time written with another offset still matches. If
  // either time or the timesheet is missing, the check-out counts as not found.
  return there && time && timesheet && Date.parse(there) === Date.parse(time) ? { timesheet } : undefined
}
