/*
 * Exercises the timesheet mutations without a running app: how a later edit is folded into a
 * change that still waits, which operations have a service at all, and when entries disagree with
 * the check-in and check-out. The services are registered once at load, and join then squashes
 * with the service of the later operation.
 */
import { describe, expect, it } from 'vitest'
import {
  getMutationService,
  type MutationServices,
  registerMutationServices,
} from '#/data/dashboard/mutationServices'
import { timesheetMutations } from './mutations'
import { hasMismatchingTimes } from './trackSent'

registerMutationServices(timesheetMutations as MutationServices)

const create = (input: object) => ({ operationName: 'saveDailyLogTimesheet', variables: { input } })
const update = (input: object, whileNew?: object) => ({
  operationName: 'updateDailyLogTimesheet',
  variables: { timesheetId: 'Timesheet:1', input },
  whileNew: { ...whileNew },
})
const join = (later: ReturnType<typeof create>, earlier: ReturnType<typeof create>) =>
  getMutationService(later.operationName)!.squashGraphOperationMachines(later, earlier)

describe('an edit that joins a waiting change', () => {
  it('becomes part of a create, which keeps its own name for the allocation', () => {
    // The edit's 4000 is a database id and may not replace the create's 'global'. The undefined
    // checkout is dropped before the merge, and projectId 2 comes from whileNew, which counts
    // because the earlier change is a create.
    const earlier = create({ allocationId: 'global', comments: '', checkedInAt: '08:00', projectId: 1 })
    const later = update({ allocationId: 4000, comments: 'Done', checkout: undefined }, { projectId: 2 })
    expect(join(later, earlier)).toEqual(
      create({ allocationId: 'global', comments: 'Done', checkedInAt: '08:00', projectId: 2 }),
    )
  })

  it('leaves the submission in force, without the signature of a client who signed something else', () => {
    const submit = { signature: 'mine', clientSignature: 'theirs', clientSignatureName: 'Harriet' }
    const { variables } = join(update({ comments: 'Done' }), update({ submit }))
    expect(variables.input).toEqual({
      comments: 'Done',
      submit: { signature: 'mine', clientSignature: null, clientSignatureName: null },
    })
  })
})

it('finds no service for what only works with a connection', () => {
  expect(getMutationService('submitDailyLogTimesheets')).toBeUndefined()
  expect(getMutationService('getDailyLog')).toBeUndefined()
})

it('notes entries that do not begin at the check-in or end at the check-out', () => {
  const time = (startAt: string, endAt: string) => ({ activityId: 1, timeRange: { startAt, endAt } })
  const day = '2024-05-01T'
  // The later entry stands first, so the check can't rely on the order: 07:00 has to be found in
  // the second.
  const activityTimes = [
    time(`${day}12:00:00Z`, `${day}15:00:00Z`),
    time(`${day}07:00:00Z`, `${day}12:00:00Z`),
  ]
  const check = (checkedInAt: string, checkedOutAt: string) =>
    hasMismatchingTimes({ activityTimes, checkedInAt, checkout: { checkedOutAt } })
  expect(check(`${day}07:00:00Z`, `${day}15:00:00Z`)).toBe(false)
  expect(check(`${day}07:05:00Z`, `${day}15:00:00Z`)).toBe(true)
  // The same instant, but the times are compared as they are written, so added milliseconds
  // already count as a difference.
  expect(check(`${day}07:00:00Z`, `${day}15:00:00.000Z`)).toBe(true)
  expect(hasMismatchingTimes({ checkedInAt: `${day}07:00:00Z` })).toBe(false)
})
