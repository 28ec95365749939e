import type { AutocompleteItem, DataManager, QueryParams } from '..'
import { wait } from '#/util/wait'

const lists: Record<string, string[]> = {
  client: ['Harbour Civil', 'Ridgeline Roads', 'Teal Creek Quarry'],
  task: ['Excavation', 'Paving', 'Traffic control'],
  user: ['Ann Lee', 'Jo Sand', 'Max Roe'],
  tag: ['Concrete', 'Delay', 'Safety'],
}
/** By the client's id; the last one has none. */
const projects: Record<string, string[]> = {
  '1': ['Bridge deck', 'Wharf 4'],
  '2': ['Northern bypass', 'Wharf road'],
}

/** Answers like a server: late, and a short text later than a long one. */
export class SampleChoices implements DataManager {
  private readonly typeHasData = new Map<string, boolean>()

  async get({ type, query, fieldData }: QueryParams): Promise<AutocompleteItem[]> {
    await wait(query ? 900 / query.length : 100)
    const all = type === 'project' ? projects[String(fieldData?.client)] : lists[type]
    const items = (all ?? []).map((label, at) => ({ label, value: at + 1 }))
    if (!query) this.typeHasData.set(type, items.length > 0)
    return items.filter(({ label }) => label.toLowerCase().includes(query.toLowerCase()))
  }

  hasData(type: string): boolean {
    return this.typeHasData.get(type) ?? true
  }
}
