import type { ReactNode } from 'react'
import { createPortal } from 'react-dom'
import { tss } from '#/foundation/theme'
import { overlayRoot } from './overlayRoot'

/** Lifts an overlay out of its page, above the pages and their transitions. */
export function Portal({ children }: { children?: ReactNode }) {
  const { classes } = useStyles()
  return createPortal(
    // A tap on the overlay is no tap on what it was opened from.
    <div className={classes.layer} onClick={(event) => event.stopPropagation()}>
      {children}
    </div>,
    overlayRoot(),
  )
}

const useStyles = tss.withName('Portal').create(({ theme }) => ({
  layer: { position: 'relative', zIndex: theme.depth.modal },
}))
