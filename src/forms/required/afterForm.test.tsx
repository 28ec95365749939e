/*
 * Plays what follows a submitted or abandoned form, using the queue, route and dialog stores
 * together, and reads the outcome from the navigation stack and the dialog shown. Before each test
 * the stores are reset and one form is opened above the root. Where more forms are to follow,
 * `getNextForm` is called once beforehand, so that the queue takes the first entry for the form on
 * screen; `checkForRequiredForms` then stands for its submission.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { OfflineStore } from '#/offline/OfflineStore'
import { FormProgressStore } from '#/offline/progressStores'
import { RouteStore } from '#/state/navigation/RouteStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { checkForRequiredForms, leaveForm, requiredFormsCheckCanceled } from './afterForm'
import { RequiredFormQueue } from './RequiredFormQueue'

const entry = (id: number, title: string) => ({ form: { id, title }, allocationId: 7 })
const stack = () => RouteStore.navigationStack
const confirm = () => DialogStore.confirm(DialogStore.shown!)

beforeEach(() => {
  OfflineStore.setConnection('online')
  DialogStore.cancelAll()
  RequiredFormQueue.clearStore()
  requiredFormsCheckCanceled(false)
  RouteStore.popToRoot()
  RouteStore.push('/form/:id/allocation/:alloc_id', { id: 1, alloc_id: 7 })
})

it('offers the forms that are left, each in the place of the one before, and ends where they were needed', async () => {
  RequiredFormQueue.setFormList([entry(1, 'A'), entry(2, 'B'), entry(3, 'C')])
  RequiredFormQueue.setSubmitType('checkout')
  RequiredFormQueue.getNextForm()
  // Not awaited: without `findAgain` everything up to the dialog runs synchronously.
  checkForRequiredForms()
  expect(DialogStore.settings!.rawBody).toBe('B and C are required.')
  await confirm()
  // Form 2 was pushed above form 1, which was then removed from beneath it, so going back leads to
  // the root.
  expect(stack()).toEqual([['/', '/form/2/allocation/7']])

  // A draft for the same form and shift is what makes `openRequiredForm` ask instead of opening a
  // new form.
  await FormProgressStore.update('60001', { id: 3, title: 'C', allocationId: 7, item: {} })
  checkForRequiredForms()
  expect(DialogStore.settings!.rawBody).toBe('C is required.')
  void confirm()
  // The worker has begun it already, and chooses.
  expect(DialogStore.settings!.title).toBe('allocations.foundInProgressFormTitle')
  await confirm()
  expect(stack()).toEqual([['/', '/form/3/inprogress/60001']])

  // The queue is used up, but its entries still name shift 7, and that is where the checkout
  // opens. It gets a stack of its own, the form leaves the earlier one, and only then is the queue
  // cleared.
  checkForRequiredForms()
  expect(stack()).toEqual([['/'], ['/allocation/7/checkout']])
  expect(RequiredFormQueue.allocationIds).toEqual([])
})

it('ends with the worker who cancels the next one: another form leads nowhere else', async () => {
  RequiredFormQueue.setFormList([entry(1, 'A'), entry(2, 'B')])
  RequiredFormQueue.setSubmitType('checkout')
  RequiredFormQueue.getNextForm()
  checkForRequiredForms()
  DialogStore.cancel(DialogStore.shown!)
  expect([stack(), requiredFormsCheckCanceled()]).toEqual([[['/']], true])
  // Cancelling has emptied the queue, so this form has no shift to lead on to and is simply
  // popped.
  RouteStore.push('/form/:id/allocation/:alloc_id', { id: 3, alloc_id: 8 })
  checkForRequiredForms()
  expect(stack()).toEqual([['/']])
})

it('goes back without anything to follow, and tells who asked for the form when it was left', () => {
  checkForRequiredForms()
  expect([stack(), requiredFormsCheckCanceled()]).toEqual([[['/']], false])
  RouteStore.push('/form/:id/allocation/:alloc_id', { id: 1, alloc_id: 7 })
  RequiredFormQueue.setFormList([entry(1, 'A')])
  leaveForm()
  expect([stack(), requiredFormsCheckCanceled(), RequiredFormQueue.allocationIds]).toEqual([
    [['/']],
    true,
    [],
  ])
})

it.each<{ unfilled: number[] | null; offers?: string; path: string }>([
  { unfilled: [3], offers: 'C is required.', path: '/form/1/allocation/7' },
  { unfilled: [], path: '/allocation/7/checkout' },
  // Nobody knows: the worker is back where they began.
  { unfilled: null, path: '/' },
])('of forms handed in on another device meanwhile, with $unfilled left, it offers $offers', async (row) => {
  // With [3] left, B is dropped and C comes next; the path stays at form 1 because its dialog is
  // still unanswered. With none left the checkout opens at once, and null counts as leaving the
  // form.
  RequiredFormQueue.setFormList([entry(1, 'A'), entry(2, 'B'), entry(3, 'C')])
  RequiredFormQueue.setSubmitType('checkout')
  RequiredFormQueue.findAgain = async () => row.unfilled?.map((id) => entry(id, 'C')) ?? null
  RequiredFormQueue.getNextForm()
  checkForRequiredForms()
  // `findAgain` answers asynchronously, so the route and the dialog change only after the call has
  // returned.
  await vi.waitFor(() => expect(RouteStore.currentPath).toBe(row.path))
  await vi.waitFor(() => expect(DialogStore.shown?.settings?.rawBody).toBe(row.offers))
})
