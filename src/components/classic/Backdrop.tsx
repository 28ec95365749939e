import { tss } from '#/foundation/theme'

export interface BackdropProps {
  show: boolean
  onClick?: () => void
}

/** Covers the page and takes its taps. */
export const Backdrop = ({ show, onClick }: BackdropProps) => show && <Cover onClick={onClick} />

function Cover({ onClick }: Pick<BackdropProps, 'onClick'>) {
  const { classes } = useStyles()
  return <div className={classes.backdrop} data-testid="global-backdrop" onClick={onClick} />
}

const useStyles = tss.withName('Backdrop').create(({ theme }) => ({
  backdrop: {
    position: 'fixed',
    inset: 0,
    zIndex: theme.depth.modal,
    background: 'rgb(0 0 0 / 32%)',
  },
}))
