import { t } from '#/foundation/texts/translator'
import { inThisSession, SessionOver } from '#/state/session'
import { sessionVar } from '#/util/sessionVar'

export type OperationStatus = 'loading' | 'success' | 'error' | 'closed'

interface Texts {
  headerLoading?: string
  headerSuccess?: string
  headerError?: string
  messageLoading?: string
  messageSuccess?: string
  messageError?: string
}

export interface ShownOperation extends Texts {
  status: OperationStatus
  /** Why it has failed. */
  reason?: string
  /** The user has seen how it ended. */
  onSeen: () => void
}

/** What the app-wide dialog shows. Holds functions: it lives in memory only and never enters the cache. */
export const operationVar = sessionVar<ShownOperation | null>(null)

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
  if (operationVar()?.status === 'loading') return false
  const here = inThisSession()
  const show = (status: OperationStatus, reason?: string) =>
    operationVar({
      headerSuccess: t('Success'),
      headerError: t('Error'),
      ...texts,
      status,
      reason,
      onSeen() {
        show('closed', reason)
        if (status === 'success') onSuccess?.()
      },
    })
  show('loading')
  try {
    const { success, error } = await here(operation())
    show(success ? 'success' : 'error', error)
    return success
  } catch (error) {
    if (error instanceof SessionOver) return false
    console.error('[gt]: The operation failed:', error)
    show('error')
    return false
  }
}
