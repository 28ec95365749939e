/*
 * Lets the content of a row follow the pointer to the left and uncover the action buttons beside
 * it. A press notes where the drag starts, moves turn the distance into an offset, and the release
 * settles the row fully open or closed. The offset alone tells whether the row is open; the refs
 * hold what the handlers need between events without a render.
 */
import { useEffect, useRef, useState, type CSSProperties, type PointerEvent, type ReactNode } from 'react'
import { classNames } from '../classNames'
import './SwipeRow.css'

interface SwipeAction {
  /** Already translated. */
  text: string
  onPress: () => void
  className?: string
  style?: CSSProperties
}

export interface SwipeRowProps {
  /** Come into view when the row is swiped to the left. */
  right: readonly SwipeAction[]
  /** An action that was pressed closes the row. */
  autoClose?: boolean
  disabled?: boolean
  children?: ReactNode
}

/** Until a finger has moved this far it may still be a tap. */
const tapSlack = 10

/** A row that slides aside for its actions. */
export function SwipeRow({ right, autoClose = false, disabled = false, children }: SwipeRowProps) {
  const row = useRef<HTMLDivElement>(null)
  const actions = useRef<HTMLDivElement>(null)
  const [offset, setOffset] = useState(0)
  const [isDragged, setIsDragged] = useState(false)
  const touch = useRef<{ startX: number; from: number }>(null)
  /** A mouse sends a click after a swipe, a finger doesn't. */
  const hasSwiped = useRef(false)
  const isOpen = offset !== 0

  // Listens just while the row is open. A press inside the row, its buttons included, is left to
  // the row's own handlers.
  useEffect(() => {
    if (!isOpen) return
    const close = ({ target }: Event) => {
      if (!row.current?.contains(target as Node)) setOffset(0)
    }
    document.addEventListener('pointerdown', close)
    return () => document.removeEventListener('pointerdown', close)
  }, [isOpen])

  // Measured anew at each use, as the buttons' texts decide it. Zero before the mount, which keeps
  // the row shut.
  const width = () => actions.current?.offsetWidth ?? 0

  const begin = ({ clientX }: PointerEvent) => {
    hasSwiped.current = false
    // A drag of an open row goes on from where the row stands. When disabled, no touch is noted
    // and `move` ignores what follows.
    if (!disabled) touch.current = { startX: clientX, from: offset }
  }
  const move = ({ clientX, currentTarget, pointerId }: PointerEvent) => {
    if (!touch.current) return
    const distance = clientX - touch.current.startX
    if (!isDragged) {
      if (Math.abs(distance) < tapSlack) return
      // With the capture, moves and the release still arrive here after the pointer has left the
      // row.
      currentTarget.setPointerCapture(pointerId)
      hasSwiped.current = true
      // Whoever swipes needs no hint.
      row.current?.classList.remove('hinting')
      setIsDragged(true)
    }
    // Never past the actions nor to the right: with 80 pixels of actions, a drag of -100 from 0
    // stops at -80, one of +30 stays at 0.
    setOffset(Math.min(0, Math.max(-width(), touch.current.from + distance)))
  }
  const end = () => {
    touch.current = null
    if (!isDragged) return
    setIsDragged(false)
    // With 80 pixels of actions, -41 opens to -80, while -40 falls back to 0.
    setOffset(offset < -width() / 2 ? -width() : 0)
  }

  return (
    <div ref={row} className="swipe-row">
      <div ref={actions} className="swipe-row-actions" onFocus={() => setOffset(-width())}>
        {right.map(({ text, onPress, className, style }) => (
          <button
            key={text}
            type="button"
            className={classNames('swipe-row-action', className)}
            style={style}
            disabled={disabled}
            onClick={() => {
              onPress()
              if (autoClose) setOffset(0)
            }}
          >
            {text}
          </button>
        ))}
      </div>
      <div
        className={classNames('swipe-row-content', isDragged && 'dragged')}
        style={{ left: offset }}
        onPointerDown={begin}
        onPointerMove={move}
        onPointerUp={end}
        onPointerCancel={end}
        onClickCapture={(event) => {
          // A click on an open row closes it and doesn't reach the children. The click that ends a
          // swipe is swallowed too, but leaves the row as `end` settled it.
          if (!isOpen && !hasSwiped.current) return
          event.stopPropagation()
          if (!hasSwiped.current) setOffset(0)
        }}
      >
        {children}
      </div>
    </div>
  )
}
