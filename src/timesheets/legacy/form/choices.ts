import { dropahead } from '#/data/queryapi/autocomplete/dropahead'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import type { ChosenRecord, ChosenTask, TimesheetValues } from './timesheetValues'

/** What belongs to a chosen record, as the search that found it has told. */
const foundRow = (type: string, record: ChosenRecord | null) =>
  PagedStore.autocomplete.getItem(type, record?.id)

export const clientRequiresProject = (client: ChosenRecord | null): boolean =>
  !!foundRow('client', client)?.total_projects

export const taskRequiresAsset = (task: ChosenTask | null): boolean =>
  !!task?.id && (!!task.assetsRequired || !!foundRow('task', task)?.require_asset)

type Chosen = Pick<TimesheetValues, 'client' | 'project' | 'task'>

/** What narrows the choice of each. */
const filters = {
  client: () => ({}),
  project: ({ client }: Chosen) => ({ client: client?.id }),
  task: ({ client, project }: Chosen) => ({
    client: foundRow('client', client)?.total_tasks ? client?.id : undefined,
    project: foundRow('project', project)?.total_tasks ? project?.id : undefined,
  }),
  asset: ({ task }: Chosen) => ({ task: foundRow('task', task)?.total_assets ? task?.id : undefined }),
}
export type ChoiceType = keyof typeof filters

export async function findChoices(type: ChoiceType, query: string, chosen: Chosen): Promise<ChosenRecord[]> {
  const rows = await dropahead({ type, query, ...filters[type](chosen) })
  return rows.map(({ value, label }) => ({ id: Number(value), name: label }))
}

/** What was chosen within another record goes with it. */
export function choose(type: ChoiceType, record: ChosenRecord | null): Partial<TimesheetValues> {
  const asset = { assets: [] }
  switch (type) {
    case 'client':
      return { client: record, project: null, task: null, ...asset }
    case 'project':
      return { project: record, task: null, ...asset }
    case 'task':
      return { task: record, ...asset }
    case 'asset':
      return { assets: record ? [{ id: record.id, label: record.name }] : [] }
  }
}
