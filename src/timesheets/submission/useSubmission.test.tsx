import { act, cleanup, renderHook } from '@testing-library/react'
import { StrictMode } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { globalDialogDetailsVar } from '#/components/kit/openGlobalDialog'
import { createDashboardClient } from '#/data/dashboard/client'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { readAnew } from '#/data/dashboard/readAnew'
import { checkForRequiredForms, requiredFormsCheckCanceled } from '#/forms/required/afterForm'
import { OfflineStore } from '#/offline/OfflineStore'
import { NoAnswer } from '#/offline/queue/outcome'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import { useSubmission } from './useSubmission'

vi.mock('#/data/dashboard/readAnew')

/** The forms that the server has. */
const filledIn = new Set<number>()
beforeEach(async () => {
  OfflineStore.setConnection('online')
  vi.mocked(readAnew).mockImplementation(async (_query, { id }) => timesheet(Number(id)))
  vi.spyOn(console, 'error').mockReturnValue()
  AppStore.graphClient = await createDashboardClient()
  AppStore.user = { user_id: 11, fullName: 'Mia Torres' } as SessionUser
  globalDialogDetailsVar(null)
  filledIn.clear()
  send.mockClear()
})
afterEach(() => {
  cleanup()
  AppStore.logoutClear()
  RouteStore.popToRoot()
})

const titles: Record<number, string> = { 1: 'Prestart', 2: 'Toolbox talk', 3: 'Site entry' }
/** A timesheet whose shift requires a form, as the server has it. */
const timesheet = (id: number) =>
  ({
    id: String(id),
    signature: 'data:,stored',
    trackingAllocation: {
      id: String(id),
      trackingAllocationId: id,
      requiredForms: [{ id: `f${id}`, formId: id, title: titles[id] }],
      myFormResults: filledIn.has(id)
        ? [{ form: { id: `f${id}` }, createdBy: { workerId: 11 }, status: { name: 'SUBMITTED' } }]
        : [],
    },
  }) as unknown as TimesheetFragment

const send = vi.fn(async () => ({ success: true }))
/** What it goes on with by itself has come to pass. */
async function openPage(timesheets: TimesheetFragment[]) {
  const page = renderHook(
    () => useSubmission({ timesheets, texts: {}, send, onSubmitted: () => undefined }),
    { wrapper: StrictMode },
  )
  await act(async () => {})
  return page
}
const both = () => [timesheet(1), timesheet(2)]

function submitForm(id: number) {
  filledIn.add(id)
  checkForRequiredForms()
}

/** Taps "Sign and Submit" and then "Start", and comes back from the form that opens. */
async function fillInFirstForm(isResubmitted = false) {
  const page = await openPage(both())
  await act(async () => (isResubmitted ? page.result.current.resubmit() : page.result.current.submit()))
  const { message, primaryButton } = globalDialogDetailsVar()!
  expect(message).toContain('Prestart and Toolbox talk are required')
  act(() => primaryButton!.onClick!())
  expect(RouteStore.currentPath).toBe('/form/1/allocation/1')
  page.unmount()
  submitForm(1)
}

it('leads from form to form and then to the signature', async () => {
  await fillInFirstForm()
  const between = await openPage(both())
  between.unmount()
  expect(RouteStore.currentPath).toBe('/form/2/allocation/2')
  submitForm(2)
  // The sheet lies over what somebody else has changed meanwhile.
  const { result } = await openPage(both().map((one) => ({ ...one, comments: 'From the office' })))
  expect(result.current.sheet.isOpen).toBe(true)
  act(() => result.current.sheet.onSign({}))
  expect(send).toHaveBeenLastCalledWith(
    expect.anything(),
    both().map(() => expect.not.objectContaining({ comments: 'From the office' })),
  )
  // The thread ends there.
  expect((await openPage(both())).result.current.sheet.isOpen).toBe(false)
})

it('sends what is signed already after the forms, without another signature', async () => {
  await fillInFirstForm(true)
  filledIn.add(2)
  expect((await openPage(both())).result.current.sheet.isOpen).toBe(false)
  expect(send).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ signature: 'data:,stored' }),
    expect.any(Array),
  )
})

it.each<[string, () => TimesheetFragment[]]>([
  [
    'after the worker walked away from a form',
    () => {
      requiredFormsCheckCanceled(true)
      return both()
    },
  ],
  ['for another timesheet', () => [timesheet(3)]],
])('opens nothing by itself %s', async (_when, open) => {
  await fillInFirstForm()
  const path = RouteStore.currentPath
  expect((await openPage(open())).result.current.sheet.isOpen).toBe(false)
  expect(RouteStore.currentPath).toBe(path)
})

it.each<{ elsewhere: number[]; look?: 'failed' | 'silent' | 'offline'; asks?: string }>([
  { elsewhere: [1], asks: 'Toolbox talk is required' },
  { elsewhere: [1, 2] },
  { elsewhere: [1, 2], look: 'failed', asks: 'Prestart and Toolbox talk are required' },
  { elsewhere: [1, 2], look: 'silent', asks: 'Prestart and Toolbox talk are required' },
  { elsewhere: [1, 2], look: 'offline', asks: 'Prestart and Toolbox talk are required' },
])('of forms handed in on another device ($elsewhere, $look) it says: $asks', async (row) => {
  const { result } = await openPage(both())
  row.elsewhere.forEach((id) => filledIn.add(id))
  if (row.look === 'failed') vi.mocked(readAnew).mockRejectedValue(new NoAnswer())
  if (row.look === 'offline') OfflineStore.setConnection('offline')
  if (row.look === 'silent') vi.mocked(readAnew).mockReturnValue(new Promise(() => undefined))
  vi.useFakeTimers()
  await act(async () => {
    result.current.submit()
    await vi.advanceTimersByTimeAsync(5000)
  })
  vi.useRealTimers()
  expect(result.current.sheet.isOpen).toBe(!row.asks)
  expect(globalDialogDetailsVar()?.message).toEqual(row.asks && expect.stringContaining(row.asks))
})
