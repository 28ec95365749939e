/** How near an end of the list may come before more days are asked for. */
const REACH_PX = 400

/** Who scrolls fast reads the date in the list: what follows it waits until the finger slows down. */
const SETTLE_MS = 100

interface Listeners {
  /** Another day has come to rest at the top. */
  onDayInView: (date: string) => void
  onNearTop?: () => void
  onNearBottom?: () => void
}

/**
 * The movement of a list of days, each with its date as its id. The day at the top stays where it is while days above it
 * are added or get their content: browsers do so only in part, and phones don't at all.
 */
export class DayScroller {
  private element: HTMLElement | null = null
  private listeners: Listeners | undefined
  /** What is held in its place, and how far it is scrolled out at the top. */
  private date = ''
  private offset = 0
  /** Where the list put itself: the scroll event that tells of it is not the user's. */
  private ownPosition = NaN
  /** Of all days, when the list moved last. */
  private height = 0
  /** The day that counts as the one in view: it follows when the list comes to rest. */
  private told = ''
  private settling: ReturnType<typeof setTimeout> | undefined

  /** For the scrolling element, whose one child holds the days. */
  attach = (element: HTMLElement | null): (() => void) | undefined => {
    if (!element) return
    this.element = element
    const observer = new ResizeObserver(() => this.hold())
    observer.observe(element)
    observer.observe(element.firstElementChild!)
    return () => {
      this.element = null
      observer.disconnect()
      clearTimeout(this.settling)
    }
  }

  listen(listeners: Listeners): void {
    this.listeners = listeners
  }

  /** Brings a day to the top; where it is the one at which another list was left, the very place. */
  show(date: string, left?: DayScroller): void {
    const isLeft = left?.told === date
    this.told = date
    this.date = isLeft ? left.date : date
    this.offset = isLeft ? left.offset : 0
    this.hold()
    this.settle()
  }

  scrolled = (): void => {
    if (!this.element) return
    const { scrollTop, scrollHeight, clientHeight } = this.element
    if (Math.abs(scrollTop - this.ownPosition) < 1) return
    // The days have become shorter, and the browser had to move up their end.
    if (scrollHeight < this.height && scrollTop + clientHeight >= scrollHeight - 1) return this.hold()
    this.height = scrollHeight
    this.ownPosition = NaN
    const day = this.dayAt(scrollTop)
    if (!day) return
    this.offset = scrollTop - day.offsetTop
    this.date = day.id
    this.settle()
    this.askForMore()
  }

  private settle(): void {
    clearTimeout(this.settling)
    this.settling = setTimeout(() => {
      this.told = this.date
      this.listeners?.onDayInView(this.date)
    }, SETTLE_MS)
  }

  private get days() {
    return this.element?.firstElementChild?.children as HTMLCollectionOf<HTMLElement> | undefined
  }

  /** Asked at each move, with a hundred days or more: each place that is looked up takes time. */
  private dayAt(position: number): HTMLElement | undefined {
    const days = this.days!
    let [first, last] = [0, days.length - 1]
    while (first < last) {
      const middle = Math.ceil((first + last) / 2)
      if (days[middle]!.offsetTop <= position) first = middle
      else last = middle - 1
    }
    return days[first]
  }

  private hold(): void {
    const day = this.days?.namedItem(this.date)
    if (!this.element || !day) return
    this.height = this.element.scrollHeight
    // A day that is out of sight stays without its content: as long as it is too short, its end is shown.
    const position = day.offsetTop + Math.min(this.offset, day.offsetHeight - 1)
    if (Math.abs(this.element.scrollTop - position) >= 1) {
      this.element.scrollTop = position
      this.ownPosition = this.element.scrollTop
    }
    this.askForMore()
  }

  private askForMore(): void {
    const { scrollTop, scrollHeight, clientHeight } = this.element!
    if (scrollTop < REACH_PX) this.listeners?.onNearTop?.()
    if (scrollHeight - scrollTop - clientHeight < REACH_PX) this.listeners?.onNearBottom?.()
  }
}
