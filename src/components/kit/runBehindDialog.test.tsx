/*
 * Checks how runBehindDialog leads the one global dialog through asking, running and failing, and
 * what its promise gives. The tests press buttons by calling the handlers held in the dialog's
 * variable, which is emptied after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { AppStore } from '#/state/stores/AppStore'
import { clearSessionData } from '#/util/sessionEnd'
import { DialogStatus } from './DialogStatus'
import { globalAsyncDialogDetailsVar } from './openGlobalAsyncDialog'
import { runBehindDialog } from './runBehindDialog'

const status = () => globalAsyncDialogDetailsVar()?.status
afterEach(() => void globalAsyncDialogDetailsVar(null))

test('an operation that is confirmed first runs in the same dialog, and only if the user agrees', async () => {
  // Fails by its result, not by throwing; its error text has to reach the dialog.
  const operation = vi.fn(async () => ({ success: false, error: 'Somebody has signed it' }))
  const start = () => runBehindDialog({ headerConfirm: 'Delete?', headerLoading: 'Deleting' }, operation)

  const refused = start()
  // The question is there before anything is awaited.
  expect(status()).toBe(DialogStatus.confirm)
  globalAsyncDialogDetailsVar()!.secondaryButtonConfirm!.onClick!()
  expect(await refused).toBe(false)
  expect(status()).toBe(DialogStatus.idle)
  expect(operation).not.toHaveBeenCalled()

  const agreed = start()
  globalAsyncDialogDetailsVar()!.primaryButtonConfirm!.onClick!()
  expect(await agreed).toBe(false)
  expect(globalAsyncDialogDetailsVar()).toMatchObject({
    status: DialogStatus.error,
    headerConfirm: 'Delete?',
    secondaryMessageError: 'Somebody has signed it',
  })
  globalAsyncDialogDetailsVar()!.onErrorOk!()
  expect(status()).toBe(DialogStatus.idle)
})

test('whoever works here next sees nothing of an operation that ends late', async () => {
  // Replaced once the operation starts, so that the test decides when it ends.
  let end = () => undefined as void
  const running = runBehindDialog(
    {},
    () => new Promise((resolve) => (end = () => resolve({ success: true }))),
  )
  AppStore.logoutClear()
  clearSessionData()
  end()
  expect(await running).toBe(false)
  // Any late status would have put an object here again, so null shows that nothing was written.
  expect(globalAsyncDialogDetailsVar()).toBeNull()
})
