import { useState } from 'react'
import { ConfirmLeaveDialog } from '#/components/kit/ConfirmLeaveDialog'
import { giveUpEditing, isChanged } from '../editing'
import { writePendingTexts } from './pendingTexts'

/** The own way back of a page that edits a timesheet: it asks before changes are given up. `dialog` belongs into the page. */
export function useLeaving(id: string, leave: () => void) {
  const [isAsking, setAsking] = useState(false)
  const close = () => setAsking(false)
  const giveUp = () => {
    close()
    giveUpEditing(id)
    leave()
  }
  return {
    giveUp,
    goBack() {
      writePendingTexts()
      if (isChanged(id)) setAsking(true)
      else giveUp()
    },
    dialog: <ConfirmLeaveDialog isOpen={isAsking} onDidDismiss={close} onCancel={close} onConfirm={giveUp} />,
  }
}
