import { useEffect, useRef, type ReactNode } from 'react'
import { Transition } from 'react-transition-group'
import { tss } from '#/foundation/theme'
import { Backdrop } from './Backdrop'
import { Portal } from './Portal'
import { slideTime, slidingShield } from './slidingOverlay'

export interface FullScreenDialogProps {
  isOpen: boolean
  /** Also the phone's and the browser's way back. */
  onClose: () => void
  /** Only as high as its content: a tap on the page above closes it. */
  isLow?: boolean
  children?: ReactNode
}

/** A white sheet that slides over the whole page. */
export function FullScreenDialog({ isOpen, onClose, isLow = false, children }: FullScreenDialogProps) {
  const sheet = useRef<HTMLDivElement>(null)
  const { classes, cx } = useStyles()
  useEffect(() => {
    if (isOpen) sheet.current?.focus()
  }, [isOpen])

  return (
    <Transition in={isOpen} nodeRef={sheet} timeout={slideTime} appear mountOnEnter unmountOnExit>
      {(state) => (
        <Portal onBack={isOpen ? onClose : undefined}>
          {isLow && <Backdrop show={isOpen} onClick={onClose} />}
          <div
            ref={sheet}
            role="dialog"
            aria-modal
            tabIndex={-1}
            className={cx(
              classes.sheet,
              isLow && classes.low,
              (state === 'entering' || state === 'entered') && classes.open,
              state === 'exiting' && classes.leaving,
            )}
          >
            {children}
          </div>
        </Portal>
      )}
    </Transition>
  )
}

const useStyles = tss.withName('FullScreenDialog').create(({ theme }) => ({
  sheet: {
    position: 'fixed',
    inset: 'var(--ion-safe-area-top, 0px) 0 0',
    display: 'flex',
    flexDirection: 'column',
    background: theme.palette.brand.white,
    outline: 'none',
    transform: 'translateY(100%)',
    transition: `transform ${slideTime}ms ease-out`,
    '&::after': slidingShield,
  },
  low: { top: 'auto', zIndex: theme.depth.modal, maxHeight: '100%', overflowY: 'auto' },
  open: { transform: 'none' },
  leaving: { '&::after': { pointerEvents: 'auto' } },
}))
