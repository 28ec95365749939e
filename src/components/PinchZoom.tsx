/*
 * Lets its content be dragged and zoomed within a frame that cuts it off. Pointer events keep the
 * places of the fingers; `hold` sums these up before and after a movement, and `move` turns the
 * difference into a transform. The wheel uses `move` too, with distances of its own. Position and
 * scale are in refs and go straight to the element, so a movement needs no render.
 */
import { useRef, type PointerEvent, type ReactNode } from 'react'

interface PinchZoomProps {
  className?: string
  /** Told of the scale once the fingers have left it there. */
  onZoom?: (scale: number) => void
  children: ReactNode
}

/**
 * The point between the fingers, measured from the top left corner of the frame.
 */
interface Hold {
  x: number
  y: number
  /** Between two fingers. */
  distance: number
}

const [leastScale, mostScale] = [0.5, 10]
/** So many pixels of the content stay where they can be taken hold of. */
const inReach = 60

const clamp = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)

/** Moves its content with one finger, and zooms it with two or with the wheel, as far as the user likes. */
export function PinchZoom({ className, onZoom, children }: PinchZoomProps) {
  const content = useRef<HTMLDivElement>(null)
  const view = useRef({ x: 0, y: 0, scale: 1 })
  const fingers = useRef(new Map<number, { x: number; y: number }>())

  const move = (from: Hold, to: Hold) => {
    const { scrollWidth, scrollHeight, parentElement: frame, style: look } = content.current!
    const before = view.current
    // Fingers that go from 100 to 200 pixels apart double the scale.
    const scale = clamp((before.scale * to.distance) / from.distance, leastScale, mostScale)
    // Taken after the limits: at the greatest scale the ratio is 1, and the content doesn't drift.
    const ratio = scale / before.scale
    // Keeps the same spot of the content under the fingers: from x 0, doubling around 100 gives
    // 100 - 100 * 2 = -100. Content 300 wide at scale 1 can go left as far as 60 - 300 = -240.
    const x = clamp(
      to.x - (from.x - before.x) * ratio,
      inReach - scrollWidth * scale,
      frame!.clientWidth - inReach,
    )
    const y = clamp(
      to.y - (from.y - before.y) * ratio,
      inReach - scrollHeight * scale,
      frame!.clientHeight - inReach,
    )
    view.current = { x, y, scale }
    look.transform = `translate(${x}px, ${y}px) scale(${scale})`
  }

  const hold = (): Hold => {
    const { left, top } = content.current!.parentElement!.getBoundingClientRect()
    // A single finger stands for both: the distance of 0 becomes 1 before and after, so the
    // content moves without zooming. At least one finger must be down.
    const [first, second = first] = [...fingers.current.values()]
    return {
      x: (first.x + second.x) / 2 - left,
      y: (first.y + second.y) / 2 - top,
      distance: Math.hypot(first.x - second.x, first.y - second.y) || 1,
    }
  }
  const place = ({ pointerId, clientX, clientY }: PointerEvent) =>
    fingers.current.set(pointerId, { x: clientX, y: clientY })
  const release = ({ pointerId }: PointerEvent) => {
    fingers.current.delete(pointerId)
    // Told only when the last finger is lifted, not between two.
    if (fingers.current.size === 0) onZoom?.(view.current.scale)
  }

  return (
    <div
      className={className}
      style={{ overflow: 'hidden', touchAction: 'none' }}
      onPointerDown={(event) => {
        // Moves keep coming here when the finger leaves the frame.
        event.currentTarget.setPointerCapture(event.pointerId)
        place(event)
      }}
      onPointerMove={(event) => {
        // A mouse also moves without being pressed.
        if (!fingers.current.has(event.pointerId)) return
        // Has to be read before `place` overwrites the finger's last position.
        const from = hold()
        place(event)
        move(from, hold())
      }}
      onPointerUp={release}
      onPointerCancel={release}
      onWheel={({ currentTarget, clientX, clientY, deltaY }) => {
        const { left, top } = currentTarget.getBoundingClientRect()
        const middle = { x: clientX - left, y: clientY - top }
        // The middle stays the same, so this only zooms around the pointer. A `deltaY` of -500
        // enlarges about 2.72 times, and 500 undoes it within the limits.
        move({ ...middle, distance: 1 }, { ...middle, distance: Math.exp(-deltaY / 500) })
        onZoom?.(view.current.scale)
      }}
    >
      <div ref={content} style={{ height: '100%', transformOrigin: '0 0' }}>
        {children}
      </div>
    </div>
  )
}
