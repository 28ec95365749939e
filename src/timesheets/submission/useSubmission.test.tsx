import { act, cleanup, renderHook } from '@testing-library/react'
import { StrictMode } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { globalDialogDetailsVar } from '#/components/kit/openGlobalDialog'
import { createDashboardClient } from '#/data/dashboard/client'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { checkForRequiredForms, requiredFormsCheckCanceled } from '#/forms/required/afterForm'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import { useSubmission } from './useSubmission'

const filledIn = new Set<number>()
beforeEach(async () => {
  AppStore.graphClient = await createDashboardClient()
  AppStore.user = { user_id: 11, fullName: 'Mia Torres' } as SessionUser
  filledIn.clear()
  send.mockClear()
})
afterEach(() => {
  cleanup()
  AppStore.logoutClear()
  RouteStore.popToRoot()
})

/** A timesheet whose shift requires a form. */
const timesheet = (id: number, title: string) =>
  ({
    id: String(id),
    signature: 'data:,stored',
    trackingAllocation: {
      trackingAllocationId: id,
      requiredForms: [{ id: `f${id}`, formId: id, title }],
      myFormResults: filledIn.has(id)
        ? [{ form: { id: `f${id}` }, createdBy: { workerId: 11 }, status: { name: 'SUBMITTED' } }]
        : [],
    },
  }) as unknown as TimesheetFragment

const send = vi.fn(async () => ({ success: true }))
const openPage = (timesheets: TimesheetFragment[]) =>
  renderHook(() => useSubmission({ timesheets, texts: {}, send, onSubmitted: () => undefined }), {
    wrapper: StrictMode,
  })
const both = () => [timesheet(1, 'Prestart'), timesheet(2, 'Toolbox talk')]

function submitForm(id: number) {
  filledIn.add(id)
  checkForRequiredForms()
}

/** Taps "Sign and Submit" and then "Start", and comes back from the form that opens. */
function fillInFirstForm(isResubmitted = false) {
  const page = openPage(both())
  act(() => (isResubmitted ? page.result.current.resubmit() : page.result.current.submit()))
  const { message, primaryButton } = globalDialogDetailsVar()!
  expect(message).toContain('Prestart and Toolbox talk are required')
  act(() => primaryButton!.onClick!())
  expect(RouteStore.currentPath).toBe('/form/1/allocation/1')
  page.unmount()
  submitForm(1)
}

it('leads from form to form and then to the signature', () => {
  fillInFirstForm()
  openPage(both()).unmount()
  expect(RouteStore.currentPath).toBe('/form/2/allocation/2')
  submitForm(2)
  // The sheet lies over what somebody else has changed meanwhile.
  const { result } = openPage(both().map((one) => ({ ...one, comments: 'From the office' })))
  expect(result.current.sheet.isOpen).toBe(true)
  act(() => result.current.sheet.onSign({}))
  expect(send).toHaveBeenLastCalledWith(
    expect.anything(),
    both().map(() => expect.not.objectContaining({ comments: 'From the office' })),
  )
  // The thread ends there.
  expect(openPage(both()).result.current.sheet.isOpen).toBe(false)
})

it('sends what is signed already after the forms, without another signature', () => {
  fillInFirstForm(true)
  filledIn.add(2)
  expect(openPage(both()).result.current.sheet.isOpen).toBe(false)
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
  ['for another timesheet', () => [timesheet(3, 'Prestart')]],
])('opens nothing by itself %s', (_when, open) => {
  fillInFirstForm()
  const path = RouteStore.currentPath
  expect(openPage(open()).result.current.sheet.isOpen).toBe(false)
  expect(RouteStore.currentPath).toBe(path)
})
