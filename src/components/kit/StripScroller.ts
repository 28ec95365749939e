import type { DateTime } from 'luxon'
import type { StripDays } from './stripDays'

/** Pixels from one card of a date strip to the next. */
export const cardAdvance = 68

/** Pixels between two scroll events of a finger that has nearly come to rest. */
const slowStep = 5
const settleDelay = 50

export interface StripListeners {
  /** The day in the middle changed while the user scrolls. */
  onScroll?: (date: DateTime) => void
  /** The scrolling settled: the day one screen ahead in its direction. */
  onScrollEnd?: (date: DateTime) => void
}

/** The movement of a date strip: tells the user's scrolling from its own, and what it leads to. */
export class StripScroller {
  private element: HTMLElement | null = null
  private listeners: StripListeners = {}
  private offset = 0
  /** Where the strip put itself: the scroll event that tells of it is not the user's. */
  private ownOffset = NaN
  private centre = NaN
  /** The day that was last shown or tapped; none once the user has scrolled away from it. */
  private target = NaN
  private isGliding = false
  private isTouched = false
  private direction = 0
  private frame = 0
  private settling: ReturnType<typeof setTimeout> | undefined

  constructor(
    private readonly days: StripDays,
    private readonly onCentre: (index: number) => void,
  ) {}

  attach = (element: HTMLElement | null): (() => void) | undefined => {
    if (!element) return
    this.element = element
    // A strip that is not laid out yet can't be scrolled, and a turned phone has another middle.
    const observer = new ResizeObserver(() => {
      if (!this.isGliding) this.moveTo(this.centringOffset(isNaN(this.target) ? this.centre : this.target))
    })
    observer.observe(element)
    return () => {
      this.element = null
      observer.disconnect()
      this.stopGliding()
      clearTimeout(this.settling)
    }
  }

  listen(listeners: StripListeners): void {
    this.listeners = listeners
  }

  get width(): number {
    return this.element?.clientWidth || window.innerWidth
  }

  /** Jumps to a day, unless the strip already glides there after a tap. */
  show(index: number): void {
    if (this.isGliding && this.target === index) return
    this.stopGliding()
    this.target = index
    this.moveTo(this.centringOffset(index))
  }

  glideTo(index: number, duration: number): void {
    this.stopGliding()
    this.target = index
    this.isGliding = true
    const from = this.offset
    const way = this.centringOffset(index) - from
    const start = performance.now()
    const step = (now: number) => {
      const elapsed = duration > 0 ? Math.min((now - start) / duration, 1) : 1
      this.moveTo(from + way * (elapsed < 1 ? 1 - Math.cos((elapsed * Math.PI) / 2) : 1))
      if (elapsed < 1) this.frame = requestAnimationFrame(step)
      else this.isGliding = false
    }
    this.frame = requestAnimationFrame(step)
  }

  scrolled = (): void => {
    const offset = this.element?.scrollLeft ?? 0
    if (Math.abs(offset - this.ownOffset) < 1) return
    const moved = offset - this.offset
    // The kit puts the content of its headers to another place in the page, where it begins at its start.
    if (offset === 0 && !this.isTouched && moved < -this.width) return this.moveTo(this.offset)
    this.ownOffset = NaN
    this.target = NaN
    this.offset = offset
    if (moved) this.direction = Math.sign(moved)

    const centre = this.centreOf(offset)
    if (centre !== this.centre) {
      this.centre = centre
      this.onCentre(centre)
      const day = this.days.at(centre)
      if (day) this.listeners.onScroll?.(day)
    }
    if (offset === 0 || !this.isTouched || Math.abs(moved) <= slowStep) this.settle()
  }

  touched = (): void => {
    this.isTouched = true
    this.stopGliding()
  }

  released = (): void => {
    this.isTouched = false
    this.settle()
  }

  private stopGliding(): void {
    cancelAnimationFrame(this.frame)
    this.isGliding = false
  }

  /** The scroll offset at which a card stands in the middle. */
  private centringOffset(index: number): number {
    return index * cardAdvance - this.width / 2 + cardAdvance / 2
  }

  private centreOf(offset: number): number {
    return Math.floor((offset + this.width / 2) / cardAdvance)
  }

  private moveTo(offset: number): void {
    if (!this.element) return
    this.element.scrollLeft = offset
    this.offset = this.ownOffset = this.element.scrollLeft
    this.centre = this.centreOf(this.offset)
    this.onCentre(this.centre)
  }

  private settle(): void {
    clearTimeout(this.settling)
    if (!this.direction) return
    this.settling = setTimeout(() => {
      const screen = Math.round(this.width / cardAdvance)
      const ahead = this.days.at(this.centre + this.direction * screen)
      this.direction = 0
      if (ahead) this.listeners.onScrollEnd?.(ahead)
    }, settleDelay)
  }
}
