import { tss } from '#/foundation/theme'

export interface BackdropProps {
  show: boolean
  onClick?: () => void
}

/** Covers the page and takes its taps. */
export function Backdrop({ show, onClick }: BackdropProps) {
  const { classes } = useStyles()
  return show ? <div className={classes.backdrop} data-testid="global-backdrop" onClick={onClick} /> : null
}

const useStyles = tss.withName('Backdrop').create(({ theme }) => ({
  backdrop: {
    position: 'fixed',
    inset: 0,
    zIndex: theme.depth.modal,
    background: 'rgb(0 0 0 / 32%)',
  },
}))
