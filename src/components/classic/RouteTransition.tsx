import { useDeferredValue, useRef, type ReactNode } from 'react'
import { Transition } from 'react-transition-group'
import { RouteStore, type RouteAction } from '#/state/navigation/RouteStore'
import { routeTransitionDuration } from '#/state/navigation/routeTransitionDuration'
import './RouteTransition.css'

export interface RouteTransitionProps {
  /** Given by the transition group. */
  in?: boolean
  onExited?: () => void
  children?: ReactNode
}

const moves: Record<RouteAction, string> = {
  push: 'push',
  pop: 'pop',
  'push-modal': 'pushModal',
  'pop-modal': 'popModal',
}
const poses = Object.values(moves).flatMap((move) => [`${move}Enter`, `${move}Leave`])

/** Brings a page in and takes the old one out, as the last step of the navigation asks. */
export function RouteTransition({ children, onExited, ...transition }: RouteTransitionProps) {
  const page = useRef<HTMLDivElement>(null)
  const duration = routeTransitionDuration()
  // Drawn piece by piece, for in one go it would hold up whatever moves. The slide waits until the page is there.
  const isDrawn = useDeferredValue(true, duration === 0)

  const rest = () => page.current?.classList.remove(...poses)
  const play = (direction: 'Enter' | 'Leave') => {
    rest()
    page.current?.classList.add(moves[RouteStore.lastAction] + direction)
  }

  return (
    <Transition
      {...transition}
      nodeRef={page}
      timeout={duration * 1.5}
      onEnter={() => play('Enter')}
      // A page that keeps its last frame would hold on to all that is fixed to the screen.
      onEntered={rest}
      onExit={() => {
        play('Leave')
        // A second tap on its back button would go one page too far.
        if (page.current) page.current.inert = true
      }}
      onExited={() => {
        rest()
        page.current?.classList.add('routeGone')
        onExited?.()
      }}
    >
      <div ref={page} className="routePage">
        {isDrawn && children}
      </div>
    </Transition>
  )
}
