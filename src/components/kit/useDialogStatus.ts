/*
 * Keeps the status of one dialog and the message of its error in a single state, and hands out the
 * actions that change it. A screen renders from the first and calls the second around its
 * operation.
 */
import { useMemo, useState } from 'react'
import { DialogStatus } from './DialogStatus'

interface DialogState {
  status: DialogStatus
  errorMessage?: string
}

interface DialogStatusActions {
  setConfirm: () => void
  setLoading: () => void
  setError: (message?: string) => void
  setSuccess: () => void
  close: () => void
}

/** The state of one dialog of a screen; every action is allowed in every state. */
export function useDialogStatus(): [DialogState, DialogStatusActions] {
  const [state, setState] = useState<DialogState>({ status: DialogStatus.idle })
  // Made once, so effects and callbacks can depend on the actions without running again.
  const actions = useMemo<DialogStatusActions>(
    () => ({
      // Replaces the whole state, so the message of an earlier error is dropped.
      setConfirm: () => setState({ status: DialogStatus.confirm }),
      setLoading: () => setState({ status: DialogStatus.loading }),
      setError: (errorMessage) => setState({ status: DialogStatus.error, errorMessage }),
      setSuccess: () => setState((state) => ({ ...state, status: DialogStatus.success })),
      close: () => setState({ status: DialogStatus.idle }),
    }),
    [],
  )
  return [state, actions]
}
