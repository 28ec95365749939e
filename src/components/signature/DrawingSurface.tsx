import { useEffect, useEffectEvent, useRef } from 'react'
import SignaturePad from 'signature_pad'

export interface DrawingSurfaceProps {
  /** What is drawn, as a data address. */
  picture?: string | null
  /** After each stroke; null when nothing is drawn. */
  onChange: (picture: string | null) => void
  /** After a stroke over a stored picture that the page may show but not read: nothing can be added to it. */
  onLocked?: () => void
  className?: string
}

/** A canvas to draw on with a finger. It stays sharp, and keeps what is drawn, when the device is turned. */
export function DrawingSurface({ picture = null, onChange, onLocked, className }: DrawingSurfaceProps) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const surface = useRef<Surface>(undefined)
  const change = useEffectEvent(onChange)
  const tellLocked = useEffectEvent(() => onLocked?.())

  useEffect(() => {
    const own = new Surface(
      canvas.current!,
      (drawn) => change(drawn),
      () => tellLocked(),
    )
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
  private isLocked = false
  /** What is drawn, or will be as soon as it is here. */
  private image: HTMLImageElement | undefined

  constructor(
    private readonly canvas: HTMLCanvasElement,
    onChange: (picture: string | null) => void,
    onLocked: () => void,
  ) {
    this.pad = new SignaturePad(canvas, { throttle: 0 })
    // A stroke must not pull away the sheet that it is drawn on.
    for (const begin of ['touchstart', 'mousedown'])
      canvas.addEventListener(begin, (event) => event.stopPropagation())
    this.pad.addEventListener('endStroke', () => {
      if (this.isLocked) {
        this.draw()
        return onLocked()
      }
      // A stored picture that comes only now would lie over what was signed.
      this.image = undefined
      this.picture = this.pad.isEmpty() ? null : this.toPicture()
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
    this.draw()
  }

  /** At one pixel a point: a phone draws nine, and each list of timesheets brings their signatures along. */
  private toPicture(): string {
    const { offsetWidth, offsetHeight } = this.canvas
    const picture = document.createElement('canvas')
    picture.width = offsetWidth
    picture.height = offsetHeight
    picture.getContext('2d')!.drawImage(this.canvas, 0, 0, offsetWidth, offsetHeight)
    return picture.toDataURL()
  }

  private draw(): void {
    const { offsetWidth, offsetHeight } = this.canvas
    const ratio = Math.max(devicePixelRatio, 1)
    // Only with its size does a canvas forget that it has held a picture which the page may not read.
    this.canvas.width = offsetWidth * ratio
    this.canvas.height = offsetHeight * ratio
    this.canvas.getContext('2d')?.scale(ratio, ratio)
    this.pad.clear()
    this.isLocked = false
    this.image = undefined
    if (this.picture) this.load(this.picture, true)
  }

  /** The storage may let the page show a picture without letting it read one. */
  private load(picture: string, isReadable: boolean): void {
    const image = (this.image = new Image())
    if (isReadable) image.crossOrigin = 'anonymous'
    image.onerror = () => isReadable && image === this.image && this.load(picture, false)
    image.onload = () => {
      if (image !== this.image) return
      this.isLocked = !isReadable
      // In its own proportions, whatever the surface has now.
      const { offsetWidth, offsetHeight } = this.canvas
      const scale = Math.min(offsetWidth / image.width, offsetHeight / image.height)
      this.canvas.getContext('2d')?.drawImage(image, 0, 0, image.width * scale, image.height * scale)
    }
    image.src = picture
  }
}
