import { entriesOf, rawRecord, writeRawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheId, cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'

const ENDING = '~edit'

export const copyIdOf = (id: string): string => id + ENDING
export const originalIdOf = (id: string): string => id.replace(ENDING, '')

/**
 * Writes a timesheet, or some fields of it, into another record. That one gets entries of its own, named by `nameEntry`:
 * what is changed in the one from now on never shows in the other.
 */
export function copyTimesheet(
  from: string,
  to: string,
  nameEntry: (id: string) => string,
  names?: readonly string[],
): void {
  const cache = dashboardCache()
  const stored = Object.entries(rawRecord(cache, cacheId('Timesheet', from)) ?? {})
  const fields = Object.fromEntries(stored.filter(([name]) => !names || names.includes(name)))
  const renamed = new Map<unknown, string>()
  for (const entry of entriesOf(fields)) {
    const record = rawRecord(cache, entry)
    if (!record) continue
    const id = nameEntry(cacheKey(entry))
    const name = cacheId(String(record.__typename), id)
    writeRawRecord(cache, name, { ...record, id })
    renamed.set(entry, name)
  }
  const withOwnEntries = JSON.stringify(fields, (key, value: unknown) =>
    key === '__ref' ? (renamed.get(value) ?? value) : value,
  )
  writeRawRecord(cache, cacheId('Timesheet', to), {
    ...JSON.parse(withOwnEntries),
    __typename: 'Timesheet',
    id: to,
  })
}
