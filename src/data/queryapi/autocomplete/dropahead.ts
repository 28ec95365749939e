import type { EntityId } from '../stores/entityTypes'
import { PagedStore } from '../stores/PagedStore'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { onSessionEnd } from '#/util/sessionEnd'
import { personalClient } from '../../clients/GraphQLBatchClient'
import { isAskedByItself } from '#/data/reading/quietly'
import { graphqlString } from '../fragment'
import type { AutocompleteRow } from '../records'
import { rowsOf } from '../rowsOf'

type Id = EntityId | null

export interface DropaheadParams {
  /** "user", "client", "project", "asset", "supplier" or "task". */
  type: string
  query?: string
  client?: Id
  project?: Id
  task?: Id
  [name: string]: unknown
}

const query = graphqlString`query dropahead(
  $type: AutocompleteType!, $query: String, $tags: [Int!],
  $client: Int, $task: Int, $project: Int, $user_type: UserTypes
) {
  Autocomplete(
    type: $type, query: $query, tags: $tags,
    client_id: $client, task_id: $task, project_id: $project, user_type: $user_type
  ) { label value total_projects total_tasks total_assets require_asset }
}`

/** Chosen values are texts in a form; the server takes numbers only. */
export const toNumber = (id: Id | undefined) => (id ? Number(id) : undefined)

/** The stored list that is being searched: twenty thousand rows are not read again at each pause of the typing. */
let searched: { type: string; rows: Promise<AutocompleteRow[] | null> } | undefined
/** Answers on their way: a form that asks for its workers in ten places asks once. */
const awaited = new Map<string, Promise<AutocompleteRow[] | null>>()
onSessionEnd(() => {
  searched = undefined
  awaited.clear()
})

async function searchOfflineRows(type: string, query: string): Promise<AutocompleteRow[] | null> {
  if (query === '' || searched?.type !== type)
    searched = {
      type,
      rows: storageService.getOfflineAutocomplete(type) as Promise<AutocompleteRow[] | null>,
    }
  const text = query.toLowerCase()
  return (await searched.rows)?.filter(({ label }) => label.toLowerCase().includes(text)) ?? null
}

/** The rows of a type whose label holds the text; null when the device has none or the server does not answer. */
export function searchAutocomplete(params: DropaheadParams): Promise<AutocompleteRow[] | null> {
  const key = JSON.stringify(params)
  const known = awaited.get(key)
  if (known) return known
  const answer = findRows(params).finally(() => {
    if (awaited.get(key) === answer) awaited.delete(key)
  })
  awaited.set(key, answer)
  return answer
}

async function findRows({ type, ...search }: DropaheadParams): Promise<AutocompleteRow[] | null> {
  const cache = PagedStore.autocomplete
  if (OfflineStore.isOffline) {
    const found = await searchOfflineRows(type, search.query ?? '')
    if (found) cache.setItems(type, found)
    return found
  }
  if (cache.hasData(type, search)) return cache.getData(type, search)
  cache.setIsFetching(type, true)
  const variables = {
    type,
    ...search,
    client: toNumber(search.client),
    project: toNumber(search.project),
    task: toNumber(search.task),
  }
  const isQuiet = isAskedByItself()
  const answer = await personalClient.query<{ Autocomplete: unknown }>({ query, variables }, !isQuiet)
  cache.setIsFetching(type, false)
  if (!answer.success) return null
  const rows = rowsOf<AutocompleteRow>(answer.body.Autocomplete)
  cache.setData(type, rows, search)
  return rows
}

/** The choices of one type of record. */
export const dropahead = async (params: DropaheadParams): Promise<AutocompleteRow[]> =>
  (await searchAutocomplete(params)) ?? []
