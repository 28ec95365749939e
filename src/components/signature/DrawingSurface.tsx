import { useEffect, useRef } from 'react'
import SignaturePad from 'signature_pad'

export interface DrawingSurfaceProps {
  /** What is drawn, as a data address. */
  picture?: string | null
  /** After each stroke; null when nothing is drawn. */
  onChange: (picture: string | null) => void
  className?: string
}

/** A canvas to draw on with a finger. It stays sharp, and keeps what is drawn, when the device is turned. */
export function DrawingSurface({ picture = null, onChange, className }: DrawingSurfaceProps) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const surface = useRef<Surface>(undefined)
  const newest = useRef(onChange)
  useEffect(() => {
    newest.current = onChange
  })

  useEffect(() => {
    const own = new Surface(canvas.current!, (drawn) => newest.current(drawn))
    surface.current = own
    const observer = new ResizeObserver(() => own.fit())
    observer.observe(canvas.current!)
    return () => {
      observer.disconnect()
      own.pad.off()
    }
  }, [])
  useEffect(() => surface.current?.show(picture), [picture])

  return <canvas ref={canvas} className={className} />
}

class Surface {
  readonly pad: SignaturePad
  private picture: string | null = null
  private size = ''

  constructor(
    private readonly canvas: HTMLCanvasElement,
    onChange: (picture: string | null) => void,
  ) {
    this.pad = new SignaturePad(canvas, { throttle: 0 })
    // A stroke must not pull away the sheet that it is drawn on.
    for (const begin of ['touchstart', 'mousedown'])
      canvas.addEventListener(begin, (event) => event.stopPropagation())
    this.pad.addEventListener('endStroke', () => {
      this.picture = this.pad.isEmpty() ? null : this.pad.toDataURL()
      onChange(this.picture)
    })
  }

  /** Takes a picture that was not drawn here just now; null empties the surface. */
  show(picture: string | null): void {
    if (picture === this.picture) return
    this.picture = picture
    this.draw()
  }

  /** A canvas forgets its picture when its size is set. */
  fit(): void {
    const { offsetWidth, offsetHeight } = this.canvas
    const ratio = Math.max(devicePixelRatio, 1)
    const size = [offsetWidth, offsetHeight, ratio].join()
    if (!offsetWidth || size === this.size) return
    this.size = size
    this.canvas.width = offsetWidth * ratio
    this.canvas.height = offsetHeight * ratio
    this.canvas.getContext('2d')?.scale(ratio, ratio)
    this.draw()
  }

  private draw(): void {
    this.pad.clear()
    const { picture } = this
    if (!picture) return
    const image = new Image()
    image.onload = () => {
      if (picture !== this.picture) return
      // In its own proportions, whatever the surface has now.
      const { offsetWidth, offsetHeight } = this.canvas
      const scale = Math.min(offsetWidth / image.width, offsetHeight / image.height)
      const options = { width: image.width * scale, height: image.height * scale }
      void this.pad.fromDataURL(picture, options)
    }
    image.src = picture
  }
}
