import {
  type AsyncDialogDetails,
  closeGlobalAsyncDialog,
  globalAsyncDialogDetailsVar,
  openGlobalAsyncDialog,
  setGlobalAsyncDialogError,
  setGlobalAsyncDialogSuccess,
} from './openGlobalAsyncDialog'
import { inThisSession, SessionOver } from '#/state/session'
import { DialogStatus } from './DialogStatus'
import { t } from '#/foundation/texts/translator'

type Texts = Pick<
  AsyncDialogDetails,
  'headerLoading' | 'headerSuccess' | 'headerError' | 'messageLoading' | 'messageSuccess' | 'messageError'
>

/**
 * Runs an operation behind the app-wide dialog, which shows how it ended; true when it went well. `onSuccess` follows
 * once the success was seen. Whoever works here next is told nothing of it.
 */
export async function runBehindDialog(
  texts: Texts,
  operation: () => Promise<{ success: boolean; error?: string }>,
  onSuccess?: () => void,
): Promise<boolean> {
  // The dialog is about to cover the page: this is the second half of a double tap.
  if (globalAsyncDialogDetailsVar()?.status === DialogStatus.loading) return false
  const here = inThisSession()
  openGlobalAsyncDialog({
    headerSuccess: t('Success'),
    headerError: t('Error'),
    ...texts,
    onSuccess() {
      closeGlobalAsyncDialog()
      onSuccess?.()
    },
    onErrorOk: closeGlobalAsyncDialog,
  })
  try {
    const { success, error } = await here(operation())
    if (success) setGlobalAsyncDialogSuccess()
    else setGlobalAsyncDialogError(error)
    return success
  } catch (error) {
    if (error instanceof SessionOver) return false
    console.error('[gt]: The operation failed:', error)
    setGlobalAsyncDialogError()
    return false
  }
}
