import { Button } from '#/foundation/theme/olderKit'
import { useState, type ReactNode } from 'react'
import { LiftedDialog } from '../LiftedDialog'
import './PickerDialog.css'

interface PickerDialogProps {
  open: boolean
  onClose: () => void
  closeLabel: string
  /** The search input and what it finds. */
  children: ReactNode
}

/** Narrower windows are filled. */
const wideWindow = 960

/** Lifts a search over the page, as high as the screen: the input stands at the top, above any keyboard. */
export function PickerDialog({ closeLabel, children, ...dialog }: PickerDialogProps) {
  const [fullScreen] = useState(() => window.innerWidth < wideWindow)
  return (
    <LiftedDialog
      {...dialog}
      fullScreen={fullScreen}
      fullWidth
      slotProps={{ paper: { className: 'picker-dialog' } }}
    >
      {children}
      <Button className="cancel" onClick={dialog.onClose}>
        {closeLabel}
      </Button>
    </LiftedDialog>
  )
}
