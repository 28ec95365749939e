import { isoDatePart } from '#/util/dates'
import { isMe } from '#/state/isMe'
import type { EntityId } from '../stores/entityTypes'
import { unsentRecords } from '../offline/lists/keepUnsent'
import { getOfflineList } from '../offline/lists/updateOfflineList'
import type { OfflineListName, OfflineRecords } from '../offline/lists/offlineLists'
import { allRowsLimit, type ListQueryParams } from './ListQueryParams'

const has = (text: unknown, part: unknown) =>
  String(text ?? '')
    .toLowerCase()
    .includes(String(part).toLowerCase())
const same = (one: unknown, other: unknown) => String(one) === String(other)

interface Titled {
  title: string
  hasTagPermissions: boolean
}

const offered = <Row extends Titled>(rows: Row[], { fuzzy }: ListQueryParams): Row[] =>
  rows.filter((row) => row.hasTagPermissions && (!fuzzy?.title || has(row.title, fuzzy.title)))

function page<Row>(rows: Row[], { options }: ListQueryParams): Row[] {
  if (!options) return rows
  const { page: index = 0, limit = rows.length, extra = false } = options
  if (limit === allRowsLimit) return rows
  return rows.slice(index * limit, index * limit + limit + Number(extra))
}

interface TaskDate {
  order_task_id: EntityId
  order_task_date: string
}

async function ofTaskDate(
  rows: OfflineRecords['formResults'][],
  { order_task_id, order_task_date }: TaskDate,
) {
  const allocations = (await getOfflineList('allocations')) ?? []
  const ids = allocations
    .filter(
      ({ order_task, date }) => same(order_task?.id, order_task_id) && isoDatePart(date) === order_task_date,
    )
    .map(({ id }) => id)
  return rows.filter(({ order_resource_date_id }) => ids.some((id) => same(id, order_resource_date_id)))
}

/** A supervisor's device also has what they did for their crew, until the server has it. */
const isOwn = ({ user }: { user?: { id: EntityId } | null }) => !user || isMe(user)

type Answers = {
  [List in OfflineListName]?: (
    rows: OfflineRecords[List][],
    variables: ListQueryParams,
  ) => OfflineRecords[List][] | Promise<OfflineRecords[List][]>
}

/** How a stored list answers a query; one without a rule of its own is given whole. */
const answers: Answers = {
  allocations: (rows) => rows.filter(isOwn),
  forms: (rows, variables) => page(offered(rows, variables), variables),
  digitalDocketTemplates: (rows, variables) => page(offered(rows, variables), variables),
  formResults(rows, { exact }) {
    const { in_progress, order_task_date } = exact ?? {}
    const wanted =
      typeof in_progress === 'boolean' ? rows.filter((row) => !!row.in_progress === in_progress) : rows
    return order_task_date ? ofTaskDate(wanted, order_task_date as TaskDate) : wanted
  },
  digitalDockets(rows, variables) {
    const { client_id, order_id } = variables.exact ?? {}
    const wanted = rows.filter(
      ({ client, order }) =>
        (!client_id || same(client?.id, client_id)) && (!order_id || same(order?.id, order_id)),
    )
    return page(wanted, variables)
  },
  timesheets: (rows, variables) => page(variables.supervisor ? rows : rows.filter(isOwn), variables),
}

/** What the device has for a list query; nothing when it keeps no such list, or never had it. */
export async function readOfflineList(
  key: string,
  variables: ListQueryParams = {},
): Promise<unknown[] | undefined> {
  const name = key as OfflineListName
  const rows = await getOfflineList(name)
  if (!rows) return undefined
  const answer = answers[name] as ((rows: unknown[], variables: ListQueryParams) => unknown[]) | undefined
  return answer ? answer(rows, variables) : rows
}

/**
 * The server's allocations, but for those with changes that it did not have when it was asked: they show what the worker
 * did. `before` are the unsent records of that moment.
 */
export async function withUnsent<Row>(key: string, rows: Row[], before: Set<string>): Promise<Row[]> {
  const unsent = new Set([...before, ...unsentRecords()])
  if (key !== 'allocations' || unsent.size === 0) return rows
  const stored = (await getOfflineList('allocations')) ?? []
  const changed = new Map(
    stored.filter(({ id }) => unsent.has(`allocation:${id}`)).map((row) => [row.id, row as Row]),
  )
  return rows.map((row) => changed.get(Object(row).id) ?? row)
}

export async function readOfflineRecord(key: string, id: EntityId): Promise<unknown> {
  const rows = await getOfflineList(key as OfflineListName)
  return rows?.find((row) => same(row.id, id))
}
