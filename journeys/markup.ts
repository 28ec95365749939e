import type { RunningPlatform } from '../local-platform/index'
import { Table } from '../local-platform/world/Table'

/** An element that only a text can bring into the page. */
export const FROM_A_TEXT = 'from-a-text'

/** What people and offices write. */
const WRITTEN =
  /^((full|first|last|emergency|signature)?name|title|label|question|description|comments?|location|address|street|make|model|value)$/i

/** Ends every written text in markup: names, places, messages, questions, answers. */
export function endTextsInMarkup({ people, world }: RunningPlatform) {
  const tables = people.tenants
    .flatMap(({ id }) => Object.values(world.of(id)))
    .filter((part) => part instanceof Table)
  for (const record of [people.accounts, people.users, ...tables.map((table) => table.all())].flat()) {
    // What lies deeper is the same in the next day's records.
    Object.assign(record, structuredClone(record))
    mark(record)
  }
}

function mark(record: object) {
  // The app knows the break by its name.
  if ('isSystem' in record && record.isSystem) return
  for (const [key, value] of Object.entries(record)) {
    if (value && typeof value === 'object') mark(value)
    else if (typeof value === 'string' && WRITTEN.test(key))
      Object.assign(record, { [key]: `${value}<${FROM_A_TEXT}></${FROM_A_TEXT}>` })
  }
}
