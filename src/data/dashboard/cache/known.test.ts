import { expect, test } from 'vitest'
import { knownPart } from './known'

const gone = "Can't find field"

test('what a record deep inside lacks takes nothing else away', () => {
  const day = {
    workerDay: {
      timesheets: [
        { id: 'a', site: { name: 'Depot' } },
        { id: 'b', site: null },
      ],
    },
  }
  const missing = { workerDay: { timesheets: { 0: { site: { location: gone } } } } }
  expect(knownPart(day, missing, 'question')).toEqual({
    workerDay: {
      timesheets: [
        { id: 'a', site: { name: 'Depot', location: null } },
        { id: 'b', site: null },
      ],
    },
  })
})

test.each([
  ['an answer that was never had', 'question', { workerDay: gone }],
  ['a day whose timesheets nobody has asked for', 'question', { workerDay: { timesheets: gone } }],
  ['a day in a list, without what is in it', 'question', { dailyLogs: { 3: { feed: gone } } }],
  ['a record that is gone', 'fragment', gone],
  ['a record that lacks a field itself', 'fragment', { site: gone }],
] as const)('%s is unknown', (_what, of, missing) => {
  expect(knownPart({ workerDay: {}, dailyLogs: [] }, missing, of)).toBeUndefined()
})
