/*
 * Fetches the lists that are shown without a connection and writes them to the offline storage,
 * with one loader for each list and one for the search choices. A list's load waits for the queue,
 * fetches its rows, asks again if a change was sent meanwhile, and then merges them into what is
 * stored at that moment, with `keepUnsent` applied last. Failures are of two kinds: `Refused` ends
 * a load quietly, while `NoAnswer` makes its loader reject, so that the caller can tell which
 * lists are still missing.
 */
import { whileSessionLasts } from '#/state/session'
import { keepUnsent, unsentRecords } from './lists/keepUnsent'
import type { OfflineListName, OfflineRecords } from './lists/offlineLists'
import { updateOfflineList } from './lists/updateOfflineList'
import { OfflineStore } from '#/offline/OfflineStore'
import { NoAnswer, Refused } from '#/offline/queue/outcome'
import { storageService } from '#/offline/storageService'
import { askRows, type Question } from '../askRows'
import { allRowsLimit, ascending, descending } from '../fetching/ListQueryParams'
import { fragment, type Fragment } from '../fragment'
import {
  activityFragment,
  allocationFragment,
  allocationMyTeamFragment,
  allowanceFragment,
  autocompleteFragment,
  digitalDocketFragment,
  digitalDocketTemplateFragment,
  formFragment,
  formResultFragment,
  materialFragment,
  timesheetFragment,
  type AutocompleteRow,
} from '../records'
import { getOfflineAllocationWindow, twoWeeks } from './allocationWindow'
import { isRefused } from './outcome'
import { errorText } from '#/util/errorText'

/** The rows of a list. Fails when they can't be had, of which no dialog tells. */
async function ask<Row>(question: Question<Row>, variables: object): Promise<Row[]> {
  // The worker did not ask for them, and would take the request's message for an answer to what they do now.
  if (!OfflineStore.isConnectedToInternet) throw new NoAnswer('There is no connection')
  const answer = await askRows(question, variables, { isQuiet: true })
  if (answer.success) return answer.body
  // The kind of error decides what becomes of the load: `allowRefusal` swallows a `Refused` and
  // passes on everything else.
  throw isRefused(answer) ? new Refused([errorText(answer.error)]) : new NoAnswer(errorText(answer.error))
}

const everything = <Row>(operation: string, field: string, selects: Fragment<Row>) =>
  ask(
    { operation, field, selects, declares: { limit: 'Int!' }, passes: 'options: { limit: $limit }' },
    { limit: allRowsLimit },
  )

/** At most a hundred, the earliest first. */
function allocations<Row>(
  selects: Fragment<Row>,
  { fromDate, toDate } = getOfflineAllocationWindow(),
  operation = 'offlineAllocationCache',
) {
  const question = {
    operation,
    field: 'Allocations',
    selects,
    declares: { range: 'Allocation_Range', orderAllocationsBy: '[Allocation_OrderBy]' },
    passes: 'range: $range, options: { order_by: $orderAllocationsBy, limit: 100 }',
  }
  return ask(question, {
    range: { start_datetime: { from: fromDate.toISODate(), to: toDate.toISODate() } },
    orderAllocationsBy: ascending('start_datetime'),
  })
}

/**
 * Both the most rows that `mergeRecent` keeps and, divided by `PAGE`, the most requests of one
 * refresh: 50 / 10 gives pages 0 to 4.
 */
const RECENT = 50
const PAGE = 10

/** One of the later pages could not be had. */
class BrokenOff<Row> extends NoAnswer {
  /**
   * The rows of the earlier pages travel with the error, so that `loadList` can still store them.
   */
  constructor(
    readonly rows: Row[],
    cause: unknown,
  ) {
    super('Only a part of the list has come', { cause })
  }
}

/** What has changed since the last refresh, page by page. */
async function recent<Row>(
  question: Pick<Question<Row>, 'operation' | 'field' | 'selects'>,
  type: string,
  fullPage: number,
): Promise<Row[]> {
  const declares = { range: `${type}_Range`, orderBy: `[${type}_OrderBy]`, limit: 'Int!', page: 'Int!' }
  const passes = 'range: $range, options: { limit: $limit, order_by: $orderBy, page: $page }'
  // Read once, so that all pages share the same lower bound. Without an earlier refresh there is
  // no range at all, and the rows created last are fetched.
  const from = OfflineStore.lastUpdatedTime?.toUTC().toISO({ suppressMilliseconds: true })
  const found: Row[] = []
  for (let page = 0; page < RECENT / PAGE; page++) {
    const rows = await ask(
      { ...question, declares, passes },
      {
        page,
        limit: PAGE + 1,
        orderBy: descending('created_time'),
        range: from ? { modified_time: { from } } : undefined,
      },
    ).catch((error: unknown) => {
      // When nothing was found yet the error goes on as it is, so a refusal of the first page
      // stays a `Refused`. On a later page even a refusal becomes a `BrokenOff`, and the list
      // counts as missing.
      throw found.length > 0 ? new BrokenOff(found, error) : error
    })
    found.push(...rows)
    // A page shorter than `fullPage` is the last one. With 10 a page of 10 rows leads to another
    // request; with 11 it ends the loop.
    if (rows.length < fullPage) break
  }
  return found
}

/** New rows first, then the stored ones as they are now. */
function mergeRecent<Row extends { id: number }>(fetched: Row[], stored: Row[]): Row[] {
  // A row that came on two pages is in `fetched` twice; by its id only the later copy remains.
  const news = new Map(fetched.map((row) => [row.id, row]))
  const known = new Set(stored.map(({ id }) => id))
  const added = [...news.values()].filter(({ id }) => !known.has(id))
  // Stored rows keep their places and take the fetched content. The cut falls on the end: 5 added
  // before 48 stored ones make 53, and the last 3 go.
  return [...added, ...stored.map((row) => news.get(row.id) ?? row)].slice(0, RECENT)
}

/** What the user is offered, and beside it what only a shift of theirs names. */
async function offeredAndNamed<Row extends { id: number }>(
  operation: string,
  field: string,
  type: string,
  selects: Fragment<Row>,
  named: () => Promise<Row[]>,
) {
  const question = {
    operation,
    field,
    selects,
    declares: { orderBy: `[${type}_OrderBy]`, limit: 'Int!' },
    passes: 'options: { order_by: $orderBy, limit: $limit }',
  }
  const offered = await ask(question, { orderBy: ascending('title'), limit: allRowsLimit })
  // If this fails, the whole list fails and the stored one stays, rather than losing the rows that
  // only a shift names.
  const others = await named()
  const known = new Set(offered.map(({ id }) => id))
  // `add` returns the set, which is truthy, so the filter also drops repeats: a form that two
  // shifts name is added once.
  const added = others.filter(({ id }) => !known.has(id) && known.add(id))
  return [
    ...offered.map((row) => ({ ...row, hasTagPermissions: true })),
    ...added.map((row) => ({ ...row, hasTagPermissions: false })),
  ]
}

const allocationFormsFragment = fragment('allocationFormsFragment', 'Allocation', {
  order_task: { forms: [formFragment] },
})

const templates = { digital_docket_templates: [digitalDocketTemplateFragment] } as const
const allocationDigitalDocketTemplateFragment = fragment(
  'allocationDigitalDocketTemplateFragment',
  'Allocation',
  { order: { client: templates }, order_task: { task: templates } },
)

interface ListLoader<Name extends OfflineListName> {
  fetch: () => Promise<OfflineRecords[Name][]>
  merge?: (fetched: OfflineRecords[Name][], stored: OfflineRecords[Name][]) => OfflineRecords[Name][]
}

/** Where each list comes from, the first to be loaded first. What fails leaves its list as it is. */
const loaders: { [Name in OfflineListName]: ListLoader<Name> } = {
  activities: { fetch: () => everything('offlineActivityCache', 'Activities', activityFragment) },
  allowances: { fetch: () => everything('offlineAllowanceCache', 'Allowances', allowanceFragment) },
  formResults: {
    fetch: () =>
      recent(
        { operation: 'offlineFormResultCache', field: 'FormResults', selects: formResultFragment },
        'FormResult',
        PAGE,
      ),
    merge: mergeRecent,
  },
  forms: {
    fetch: () =>
      offeredAndNamed('offlineFormCache', 'Forms', 'Form', formFragment, async () => {
        // Takes the default window, the same as the `allocations` list, so the forms belong to the
        // shifts that are stored.
        const shifts = await allocations(allocationFormsFragment)
        return shifts.flatMap(({ order_task }) => order_task?.forms ?? [])
      }),
  },
  materials: { fetch: () => everything('offlineMaterialCache', 'Materials', materialFragment) },
  timesheets: {
    fetch: () =>
      ask(
        {
          operation: 'offlineTimesheetCache',
          field: 'Timesheets',
          selects: timesheetFragment,
          declares: { orderTimesheetsBy: '[Timesheet_OrderBy]' },
          passes: 'options: { order_by: $orderTimesheetsBy }',
        },
        { orderTimesheetsBy: descending('submitted_date') },
      ),
  },
  allocations: { fetch: () => allocations(allocationFragment) },
  allocationsMyTeam: {
    // The window is made anew at each fetch, so it moves along with the day.
    fetch: () => allocations(allocationMyTeamFragment, twoWeeks(), 'offlineAllocationMyTeamCache'),
  },
  digitalDocketTemplates: {
    fetch: () =>
      offeredAndNamed(
        'offlineDigitalDocketTemplateCache',
        'DigitalDocketTemplates',
        'DigitalDocketTemplate',
        digitalDocketTemplateFragment,
        async () => {
          // A template may hang on the client of the order or on the task. One that is found in
          // both places is reduced to one by `offeredAndNamed`.
          const shifts = await allocations(allocationDigitalDocketTemplateFragment)
          return shifts.flatMap(({ order, order_task }) => [
            ...(order?.client?.digital_docket_templates ?? []),
            ...(order_task?.task?.digital_docket_templates ?? []),
          ])
        },
      ),
  },
  digitalDockets: {
    fetch: () =>
      recent(
        { operation: 'offlineDigitalDocketCache', field: 'DigitalDockets', selects: digitalDocketFragment },
        'DigitalDocket',
        PAGE + 1,
      ),
    merge: mergeRecent,
  },
}

/** Asks again when a change was sent meanwhile: the answer may be older than it. */
async function fetchNow<Rows>(fetch: () => Promise<Rows>): Promise<Rows> {
  const before = unsentRecords()
  const rows = await fetch()
  const after = unsentRecords()
  // A record that was waiting before and is gone now was sent during the fetch. With A and B
  // before and only B after, the rows may still show the old A, so they are dropped and fetched
  // again. Records that were added meanwhile do not matter here. It repeats until none leaves
  // during a fetch.
  return [...before].every((record) => after.has(record)) ? rows : fetchNow(fetch)
}

const loadList = <Name extends OfflineListName>(list: Name): Promise<void> =>
  whileSessionLasts(async (here) => {
    // Without a `merge` the fetched rows take the place of the stored ones, so what is no longer
    // in the answer goes, unless `keepUnsent` holds on to it.
    const { fetch, merge = (fetched) => fetched } = loaders[list] as ListLoader<Name>
    // Before the queue is back nobody knows which records have to stay.
    await here(Promise.resolve(OfflineStore.offlineService?.written()))
    // Merging happens inside the update, on the list as it is when its turn comes. A copy read
    // before the fetch could lack what was written meanwhile. `keepUnsent` gets the whole stored
    // list, not the one that `mergeRecent` has cut.
    const keep = (fetched: OfflineRecords[Name][]) =>
      here(updateOfflineList(list, (stored) => keepUnsent(list, merge(fetched, stored), stored)))
    try {
      await here(keep(await here(fetchNow(fetch))))
    } catch (error) {
      // Only `recent` throws this, and both lists that use it have a `merge`, so part of an answer
      // never replaces the stored rows. The error is still thrown on, which leaves the list
      // counted as missing.
      if (error instanceof BrokenOff) await here(keep(error.rows as OfflineRecords[Name][]))
      throw error
    }
  })

/** The choices of the search fields, a list for each type. */
async function loadAutocompletes(): Promise<void> {
  const types = ['project', 'asset', 'client', 'supplier', 'task', 'user'] as const
  const loads = types.map(async (type) => {
    const rows = await ask<AutocompleteRow>(
      {
        operation: 'offlineProjectAutocompleteCache',
        field: 'Autocomplete',
        selects: autocompleteFragment,
        declares: { type: 'AutocompleteType!', limit: 'Int!' },
      },
      { type, limit: allRowsLimit },
    )
    // Each type is stored as soon as it comes, so one that fails does not undo the others.
    await storageService.setOfflineAutocomplete(type, rows)
  })
  await Promise.all(loads)
}

/** A list that the server refuses to this worker is none that is still missing. */
async function allowRefusal(loading: Promise<void>): Promise<void> {
  try {
    await loading
  } catch (error) {
    // A `BrokenOff` is a `NoAnswer` and goes on from here, as does any error that is not a
    // refusal.
    if (!(error instanceof Refused)) throw error
    console.warn('[gt]: A list for work without a connection was refused:', error)
  }
}

/** In the order in which they start. Each fails when its list can't be had for now. */
export const offlineLoaders: readonly (() => Promise<void>)[] = (Object.keys(loaders) as OfflineListName[])
  .map((list) => () => loadList(list))
  .toSpliced(2, 0, loadAutocompletes)
  .map((load) => () => allowRefusal(load()))
