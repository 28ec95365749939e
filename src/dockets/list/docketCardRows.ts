import type { CardRow } from '#/components/classic/cards/CardItem'
import { t } from '#/foundation/texts/translator'
import { labelsInRows } from '../workersQuestion'

/** In a draft, and in what the server has. */
type Named = { label?: string | null; name?: string | null } | null | undefined

export const nameIn = (record: Named): string => record?.label ?? record?.name ?? ''

export interface ShownDocket {
  client?: Named
  project?: Named
  supervisor?: Named
  result_data?: readonly object[] | null
}

export interface ShownTemplate {
  display_meta?: { fields: readonly object[] } | null
  require_client?: boolean | null
  require_project?: boolean | null
  require_supervisor?: boolean | null
}

const entities = [
  ['client', 'Client'],
  ['project', 'Project'],
  ['supervisor', 'Supervisor'],
] as const

/** What a card tells of a docket: whom and what it is about, and who worked. */
export function getDocketCardRows(docket: ShownDocket, template: ShownTemplate): CardRow[] {
  const about = entities.flatMap(([entity, term]) => {
    const value = template[`require_${entity}`] && docket[entity]
    return value ? [{ text: t(term), secondaryText: nameIn(value) }] : []
  })
  const workers = labelsInRows(docket, template, 'worker')
  return workers.length > 0 ? [...about, { text: t('Workers'), secondaryText: workers.join(', ') }] : about
}
