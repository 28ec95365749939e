/*
 * Shows the store's current message as a toast at the foot of the screen.
 */
import { IonToast } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { useHasOpened } from '#/components/kit/useHasOpened'
import { SnackBarStore } from '#/state/stores/SnackBarStore'

/** The store closes the message; nothing here is to be tapped. */
export const SnackBar = observer(function SnackBar() {
  const { isOpen, message } = SnackBarStore.settings
  const hasOpened = useHasOpened(isOpen)
  if (!hasOpened) return null
  // Without the bar the lookup gives null; undefined then leaves the toast unanchored, at the
  // bottom edge.
  const bar = document.getElementById('bottom-bar') ?? undefined
  return <IonToast isOpen={isOpen} message={message} position="bottom" positionAnchor={bar} />
})
