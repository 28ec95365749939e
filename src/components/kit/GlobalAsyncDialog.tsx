import { useReactiveVar } from '@apollo/client/react'
import { globalAsyncDialogDetailsVar } from './openGlobalAsyncDialog'
import { StatusDialog } from './StatusDialog'

/** The host of the app-wide operation dialog; the main shell mounts it once. */
export function GlobalAsyncDialog() {
  const details = useReactiveVar(globalAsyncDialogDetailsVar)
  return details && <StatusDialog {...details} />
}
