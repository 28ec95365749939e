/*
 * Checks on real documents how define gathers the definitions: which ones, in what order and
 * without repeats.
 */
import type { DocumentNode } from 'graphql'
import { expect, it } from 'vitest'
import { fragments, getDailyLog } from '#/data/dashboard/documents'

const names = (document: DocumentNode) =>
  document.definitions.map((definition) => 'name' in definition && definition.name?.value)

it('gives a document its own definition first and every fragment below it once', () => {
  const found = names(getDailyLog)
  expect(found[0]).toBe('getDailyLog')
  expect(found).toEqual(
    expect.arrayContaining(['dailyLog', 'timesheet', 'trackingAllocation', 'activityEntity']),
  )
  // A repeated name would make the set smaller than the list.
  expect(new Set(found).size).toBe(found.length)
  // The order is exact: the own definition, then the fragment passed to it, followed by what that
  // one brings.
  expect(names(fragments.break)).toEqual(['break', 'activityEntity', 'activityProject'])
})
