import { useRef, type ReactNode } from 'react'
import { Transition, TransitionGroup } from 'react-transition-group'
import { SwipeToDelete, type SwipeToDeleteProps } from './SwipeToDelete'
import './FlipListItem.css'

/** Holds `FlipListItem`s, each under a key of its own, until they have left. */
export function FlipList({ children }: { children: ReactNode }) {
  return <TransitionGroup component={null}>{children}</TransitionGroup>
}

interface FlipListItemProps extends SwipeToDeleteProps {
  /** Given by the list. */
  in?: boolean
  onExited?: () => void
}

const moveDuration = 400
const staggerDelay = 50

let movingTogether = 0

/** Rows that come or go in one step follow each other. */
function nextDelay(): number {
  if (movingTogether === 0) queueMicrotask(() => (movingTogether = 0))
  return staggerDelay * movingTogether++
}

/** A row to delete by swiping, that comes and goes before the user's eyes. */
export function FlipListItem({ in: isIn, onExited, ...row }: FlipListItemProps) {
  const node = useRef<HTMLDivElement>(null)
  const delay = useRef(0)

  const prepare = () => {
    const { current } = node
    if (!current) return
    delay.current = nextDelay()
    current.style.animationDelay = `${delay.current}ms`
    // From here it shrinks.
    current.style.setProperty('--height', `${current.offsetHeight}px`)
  }

  return (
    <Transition
      in={isIn}
      nodeRef={node}
      onEnter={prepare}
      onExit={prepare}
      onExited={onExited}
      addEndListener={(done) => setTimeout(done, delay.current + moveDuration)}
    >
      {(state) => (
        <div ref={node} className={`flip-list-item ${state}`}>
          <SwipeToDelete {...row} />
        </div>
      )}
    </Transition>
  )
}
