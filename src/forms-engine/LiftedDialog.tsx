import { useCallback, useRef } from 'react'
import { overlayRoot } from '#/components/classic/overlayRoot'
import { appTheme } from '#/foundation/theme'
import { Dialog, type DialogProps } from '#/foundation/theme/olderKit'

/**
 * A dialog of the older kit. It stands in the mobile kit's modal where its field does: that one would take the focus
 * back from whatever is outside.
 */
export function LiftedDialog(props: Omit<DialogProps, 'container' | 'style'>) {
  const place = useRef<HTMLSpanElement>(null)
  const container = useCallback(() => place.current?.closest('ion-modal') ?? overlayRoot(), [])
  return (
    <>
      <span ref={place} hidden />
      {/* The mobile kit holds the focus in whatever it lays over this: two that take it from each other never end. */}
      <Dialog {...props} disableEnforceFocus container={container} style={{ zIndex: appTheme.depth.modal }} />
    </>
  )
}
