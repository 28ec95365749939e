import type { DigitalDocket } from '#/data/queryapi/records'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { EditedDocket } from '../records/EditedDocket'

interface Named {
  id: number
  name: string
}
const labelled = (record: Named | null) => record && { id: record.id, label: record.name }

/** Whoever signed has not signed the copy. */
const unsigned = (answer: object): object => {
  if ('$type:signature' in answer || Reflect.get(answer, 'type') === 'signature')
    return { ...answer, attachment: '' }
  return 'results' in answer && Array.isArray(answer.results)
    ? { ...answer, results: answer.results.map(unsigned) }
    : answer
}

/** The shift from which the worker has come here, if they have. */
function allocationIdOnTheWay(): number | null {
  const paths = RouteStore.navigationStack[0] ?? []
  const [, id] = paths.map((path) => /^\/allocation\/(\d+)/.exec(path)).find(Boolean) ?? []
  return id ? Number(id) : null
}

/** What a new docket begins with that says the same as a submitted one. */
export const copyOfDocket = ({
  client,
  project,
  supervisor,
  order,
  result_data,
}: DigitalDocket): EditedDocket => ({
  client: labelled(client),
  project: labelled(project),
  supervisor: labelled(supervisor),
  order,
  allocationId: allocationIdOnTheWay(),
  result_data: (result_data ?? []).map(unsigned),
})
