/*
 * Checks how the results of a shift decide which forms are missing, which result is shown and what
 * the worker has still to fill in, and when a lock keeps the worker out. Short texts such as "12
 * done +11" are turned into results, and each row is put through all three selectors, so their
 * answers are compared on the same data. The signed-in user is set before each test, since
 * ownership depends on it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { FormFragment, FormResultFragment } from '#/data/dashboard/documents'
import { AppStore } from '#/state/stores/AppStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import {
  getAllocationFormResults,
  getPendingRequiredForms,
  getRequiredFormsWithoutResult,
  isFormResultLockedByOtherUser,
} from './allocationForms'

const ME = 11
const SAM = 12
beforeEach(() => void (AppStore.user = { user_id: ME } as SessionUser))
afterEach(() => AppStore.logoutClear())

const form = {
  __typename: 'Form',
  id: 'f',
  formId: 6,
  title: 'Prestart',
  collaborative: false,
} as FormFragment
const worker = (workerId: number) => ({ __typename: 'WorkerV2', id: `${workerId}`, workerId, fullName: null })

/** "11 done", "12 begun"; with "+11" the worker has written an earlier version of it. */
function result(text: string, place: number): FormResultFragment {
  // "12 done +11" gives by "12", state "done" and earlier "11"; without the last part `earlier` is
  // undefined and there are no past versions.
  const [, by, state, earlier] = /^(\d+) (done|begun)(?: \+(\d+))?$/.exec(text)!
  // The place serves as id and as day: place 0 is 1 May, place 1 is 2 May, so later in the list
  // means newer. The padding holds up to place 8.
  return {
    formResultDbId: place,
    form,
    createdAt: `2024-05-0${place + 1}T08:00:00Z`,
    createdBy: worker(Number(by)),
    status: { name: state === 'begun' ? 'quorvane-in-progress' : 'SUBMITTED' },
    pastVersions: earlier ? [{ createdBy: worker(Number(earlier)) }] : null,
  } as FormResultFragment
}

// Somebody else's finished result counts for nothing, unless the worker wrote an earlier version.
// One that is begun counts whoever made it. With "11 begun" and "12 begun" the newer, at place 1,
// is shown, yet the worker goes on with their own at place 0. In a shared form, having begun is
// enough.
it.each<{
  results: string[]
  isShared?: boolean
  isRequired?: boolean
  /** By its place. */
  shown?: number
  toFill: 'new' | number | null
}>([
  { results: [], isRequired: true, toFill: 'new' },
  { results: [`${SAM} done`], isRequired: true, toFill: 'new' },
  { results: [`${ME} done`], shown: 0, toFill: null },
  { results: [`${SAM} done +${ME}`], shown: 0, toFill: null },
  { results: [`${ME} done`, `${ME} begun`], shown: 0, toFill: null },
  { results: [`${ME} begun`], shown: 0, toFill: 0 },
  { results: [`${ME} begun`, `${SAM} begun`], shown: 1, toFill: 0 },
  { results: [`${SAM} begun`], shown: 0, toFill: 0 },
  { results: [`${SAM} begun`], isShared: true, shown: 0, toFill: 0 },
  { results: [`${ME} begun`], isShared: true, shown: 0, toFill: null },
])('tells what is to be filled in after $results', ({ results, isShared, isRequired, shown, toFill }) => {
  const forms = [{ ...form, collaborative: !!isShared }]
  const made = results.map(result)
  expect(getRequiredFormsWithoutResult(forms, made)).toEqual(isRequired ? forms : [])
  expect(getAllocationFormResults(forms, made)).toEqual(shown === undefined ? [] : [made[shown]])
  // Compared with 'new' rather than tested for being falsy, because 0 is a real id here.
  const formResult = toFill === 'new' ? null : { id: toFill, in_progress: true }
  expect(getPendingRequiredForms(forms, made, 40)).toEqual(
    toFill === null ? [] : [{ form: { id: 6, title: 'Prestart' }, formResult, allocationId: 40 }],
  )
})

it('keeps nobody out by a lock that is their own, or has run out', () => {
  // A length of 19 cuts "2024-05-01T08:00:00.000Z" down to "2024-05-01T08:00:00", without
  // milliseconds or offset.
  const lock = (workerId: number, minutes: number, length?: number) =>
    isFormResultLockedByOtherUser({
      lockedBy: worker(workerId),
      expireAt: new Date(Date.now() + minutes * 60_000).toISOString().slice(0, length),
    } as FormResultFragment['lock'])
  expect([lock(SAM, 5), lock(SAM, -5), lock(ME, 5)]).toEqual([true, false, false])
  // Without an offset it is meant in UTC, wherever the device is.
  vi.stubEnv('TZ', 'Australia/Brisbane')
  // Brisbane is ten hours ahead of UTC. Read as local time, a lock with five minutes left would
  // seem to have run out long ago.
  expect([lock(SAM, 5, 19), lock(SAM, -5, 19)]).toEqual([true, false])
  vi.unstubAllEnvs()
})
