import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import * as reads from '#/data/queryapi/reads'
import type { FormResult, LegacyAllocation } from '#/data/queryapi/records'
import { OfflineStore } from '#/offline/OfflineStore'
import { AppStore } from '#/state/stores/AppStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import { splitFormResultsByTask } from './formResults'
import { getUnfilledRequiredForms } from './getUnfilledRequiredForms'

vi.mock('#/data/queryapi/reads')

const ME = 11
const SAM = 12
const HERE = 40
beforeEach(() => {
  AppStore.user = { user_id: ME } as SessionUser
  OfflineStore.setConnection('online')
})
afterEach(() => AppStore.logoutClear())

/** "11 begun", "12 done elsewhere" */
function result(text: string, place: number): FormResult {
  const [by, state, task] = text.split(' ')
  return {
    id: place,
    form: { id: 6 },
    created_by: { id: Number(by) },
    created_time: `2024-05-0${place + 1}T08:00:00Z`,
    past_versions: [],
    in_progress: state === 'begun',
    allocation: { order_task: { id: task ? 41 : HERE } },
  } as unknown as FormResult
}

const allocation = (isShared: boolean) =>
  ({
    id: 7,
    order_task: { id: HERE },
    forms: [
      { id: 5, title: 'Optional', require_for_timesheets: false },
      { id: 6, title: 'Prestart', require_for_timesheets: true, is_shareable: isShared },
    ],
  }) as unknown as LegacyAllocation

it.each<{ results: string[]; isShared?: boolean; resumes?: number | 'new' | null }>([
  { results: [], resumes: 'new' },
  { results: [`${ME} done`], resumes: null },
  { results: [`${ME} done elsewhere`], resumes: 'new' },
  { results: [`${SAM} done`], resumes: 'new' },
  { results: [`${ME} begun`, `${ME} begun`], resumes: 0 },
  { results: [`${SAM} begun`], resumes: 'new' },
  { results: [`${SAM} begun`], isShared: true, resumes: 0 },
  { results: [`${ME} begun`], isShared: true, resumes: null },
])('after $results (shared: $isShared) the required form resumes $resumes', async (row) => {
  const { results, isShared = false, resumes } = row
  vi.mocked(reads.getAllocationFormResultList).mockResolvedValue(results.map(result))
  const unfilled = await getUnfilledRequiredForms(allocation(isShared))
  expect(unfilled!.map(({ form, formResult }) => [form.title, formResult?.id ?? 'new'])).toEqual(
    resumes === null ? [] : [['Prestart', resumes]],
  )
})

it('asks for nothing when nobody can tell what was filled in', async () => {
  vi.mocked(reads.getAllocationFormResultList).mockResolvedValue(null)
  expect(await getUnfilledRequiredForms(allocation(false))).toBeNull()
})

it('lists the task’s own results first, and the worker’s before those of the others', () => {
  const results = [`${SAM} done`, `${ME} done`, `${SAM} done`, `${ME} done elsewhere`].map(result)
  const { myTaskForms, otherTasksForms } = splitFormResultsByTask(allocation(false), results)
  expect([myTaskForms, otherTasksForms].map((group) => group.map(({ id }) => id))).toEqual([[1, 2, 0], [3]])
})
