import { t } from '#/foundation/texts/translator'
import { inThisSession, SessionOver } from '#/state/session'
import { DialogStatus } from './DialogStatus'
import {
  type AsyncDialogDetails,
  closeGlobalAsyncDialog,
  confirmInGlobalAsyncDialog,
  globalAsyncDialogDetailsVar,
  openGlobalAsyncDialog,
  setGlobalAsyncDialogError,
  setGlobalAsyncDialogSuccess,
} from './openGlobalAsyncDialog'

interface Outcome {
  success: boolean
  error?: string
  /** The error tells what is so and what to do: the usual words about it would contradict that. */
  saysAll?: boolean
}

/**
 * Runs an operation behind the app-wide dialog, which shows how it ended; true when it went well. With a `headerConfirm`
 * the dialog asks first. `onSuccess` follows once the success was seen. Whoever works here next is told nothing of it.
 */
export async function runBehindDialog(
  texts: Omit<AsyncDialogDetails, 'status' | 'onSuccess' | 'onErrorOk'>,
  operation: () => Promise<Outcome>,
  onSuccess?: () => void,
): Promise<boolean> {
  // The dialog is about to cover the page: this is the second half of a double tap.
  if (globalAsyncDialogDetailsVar()?.status === DialogStatus.loading) return false
  const here = inThisSession()
  const details = {
    headerSuccess: t('Success'),
    headerError: t('Error'),
    ...texts,
    onSuccess() {
      closeGlobalAsyncDialog()
      onSuccess?.()
    },
    onErrorOk: closeGlobalAsyncDialog,
  }
  try {
    if (texts.headerConfirm && !(await here(confirmInGlobalAsyncDialog(details)))) return false
    openGlobalAsyncDialog(details)
    const { success, error, saysAll } = await here(operation())
    if (success) setGlobalAsyncDialogSuccess()
    else setGlobalAsyncDialogError(error, saysAll)
    return success
  } catch (error) {
    if (error instanceof SessionOver) return false
    console.error('[gt]: The operation failed:', error)
    setGlobalAsyncDialogError()
    return false
  }
}
