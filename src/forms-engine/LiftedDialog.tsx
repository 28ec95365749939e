import { useState } from 'react'
import { overlayRoot } from '#/components/classic/overlayRoot'
import { appTheme } from '#/foundation/theme'
import { Dialog, type DialogProps } from '#/foundation/theme/olderKit'

export interface LiftedDialogProps extends Omit<DialogProps, 'container' | 'style'> {
  /** The dialog is gone from the screen. */
  onClosed?: () => void
}

/** A place above the mobile kit's overlays that are open now, and beneath those that will open later. */
function layerAbove(): number {
  const open = document.querySelectorAll<HTMLElement>('ion-modal:not(.overlay-hidden)')
  return Math.max(appTheme.depth.modal, ...[...open].map(({ style }) => Number(style.zIndex) + 1))
}

/** A dialog of the older kit, wherever its field stands: on a page, or in an overlay of the mobile kit. */
export function LiftedDialog({ onClosed, ...props }: LiftedDialogProps) {
  const [zIndex, setZIndex] = useState<number>()
  return (
    <Dialog
      {...props}
      container={overlayRoot}
      style={{ zIndex }}
      slotProps={{
        ...props.slotProps,
        transition: { onEnter: () => setZIndex(layerAbove()), onExited: onClosed },
      }}
    />
  )
}
