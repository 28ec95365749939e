import type { KeyboardEvent, ReactNode } from 'react'
import { createPortal } from 'react-dom'
import { tss } from '#/foundation/theme'
import { overlayRoot } from './overlayRoot'

export interface PortalProps {
  /** What the phone's and the browser's way back do while the overlay is there; without it they leave the page. */
  onBack?: () => void
  children?: ReactNode
}

/** Lifts an overlay out of its page, above the pages and their transitions. */
export function Portal({ onBack, children }: PortalProps) {
  const { classes } = useStyles()
  const leave = (event: KeyboardEvent) => {
    // What was opened from here has its own way back.
    if (event.key === 'Escape' && event.currentTarget.contains(event.target as Node)) onBack?.()
  }
  return createPortal(
    <div
      className={classes.layer}
      data-overlay={onBack && ''}
      onKeyDown={leave}
      // A tap on the overlay is no tap on what it was opened from.
      onClick={(event) => event.stopPropagation()}
    >
      {children}
    </div>,
    overlayRoot(),
  )
}

const useStyles = tss.withName('Portal').create(({ theme }) => ({
  layer: { position: 'relative', zIndex: theme.depth.modal },
}))
