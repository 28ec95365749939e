import { t } from '#/foundation/texts/translator'

export type FilterName =
  | 'date'
  | 'dateFrom'
  | 'dateTo'
  | 'client'
  | 'project'
  | 'task'
  | 'asset'
  | 'user'
  | 'form'
  | 'digital_docket_template'
  | 'orderStatus'
  | 'searchText'

/** Dates begin with "YYYY-MM-DD"; a choice is {`label`, `value`}. */
export type FilterValues = { readonly [Name in FilterName]?: unknown }

/** The day of a date that was chosen. */
export const chosenDay = (date: unknown): string | undefined =>
  typeof date === 'string' && date ? date.slice(0, 10) : undefined

/** The id of a record that was chosen. */
export const chosenId = (choice: unknown): string | undefined =>
  (choice as { value?: string } | null | undefined)?.value || undefined

/** By whom, when and for whom work was done. */
export const chosenWork = ({ date, client, project, task, user }: FilterValues) => ({
  date: chosenDay(date),
  clientId: chosenId(client),
  projectId: chosenId(project),
  taskId: chosenId(task),
  userId: chosenId(user),
})

export interface FilterChoice {
  value: number | string
  label: string
}

/** One field of the filter form, as the forms engine takes it. */
export interface FilterField {
  id: FilterName
  type: string
  parent_type?: 'dropahead'
  floatingLabelText: string
  /** Parameter to the place of the answer that narrows the field's search. */
  field_data?: Record<string, [FilterName, 'value']>
  choices?: readonly FilterChoice[]
  /** A chosen one can be taken back. */
  show_empty_option?: boolean
}

interface Definition {
  type: string
  label: string
  /** Searched for on the server. */
  isSearched?: boolean
  /** The filters that narrow its search, while they show. */
  within?: FilterName[]
}

const searched = (type: string, label: string, within: FilterName[] = []): Definition => ({
  type,
  label,
  isSearched: true,
  within,
})

/** In the order in which the panel shows them. */
const definitions: Record<FilterName, Definition> = {
  date: { type: 'date', label: 'Date' },
  dateFrom: { type: 'date', label: 'From' },
  dateTo: { type: 'date', label: 'To' },
  client: searched('client', 'Client'),
  project: searched('project', 'Project', ['client']),
  task: searched('task', 'Task', ['client', 'project']),
  asset: searched('asset', 'Asset', ['task']),
  user: searched('user', 'User'),
  form: searched('form', 'Form'),
  digital_docket_template: searched('digital_docket_template', 'digitalDockets.digitalDocketTemplate'),
  orderStatus: { type: 'dropdown', label: 'Status' },
  searchText: { type: 'text', label: 'Search' },
}

export function makeFilterFields(
  shown: readonly FilterName[],
  orderStatuses: readonly FilterChoice[],
): FilterField[] {
  const names = (Object.keys(definitions) as FilterName[]).filter((name) => shown.includes(name))
  return names.map((id) => {
    const { type, label, isSearched, within = [] } = definitions[id]
    const narrowing = within.filter((name) => shown.includes(name))
    return {
      id,
      type,
      floatingLabelText: t(label),
      ...(isSearched && { parent_type: 'dropahead' }),
      ...(narrowing.length > 0 && {
        field_data: Object.fromEntries(narrowing.map((name) => [name, [name, 'value']])),
      }),
      ...(id === 'orderStatus' && { choices: orderStatuses, show_empty_option: true }),
    }
  })
}
