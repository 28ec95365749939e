import { type RefObject, useEffect, useState } from 'react'
import { flushSync } from 'react-dom'
import { inTurn } from '#/util/turns'

/** False until it is one's turn to be drawn; what is on screen goes before the rest. */
export function useTurn(isSeen = false): boolean {
  const [isMine, setMine] = useState(false)
  useEffect(() => inTurn(() => flushSync(() => setMine(true)), isSeen), [isSeen])
  return isMine
}

type Told = (isNear: boolean, isSeen: boolean) => void

/** Up to a whole screen of the list above and below what it shows. */
const NEAR = '100% 0px'

/** Of what is near, the middle third is on screen. */
function isOnScreen({ boundingClientRect: place, rootBounds: near }: IntersectionObserverEntry): boolean {
  if (!near) return false
  const screen = near.height / 3
  return place.bottom > near.top + screen && place.top < near.bottom - screen
}

/** One for all places of a list: hundreds come at once. */
class Nearness {
  private readonly told = new WeakMap<Element, Told>()
  private readonly observer: IntersectionObserver

  constructor(root: Element) {
    this.observer = new IntersectionObserver(
      (entries) => {
        for (const entry of entries) this.told.get(entry.target)?.(entry.isIntersecting, isOnScreen(entry))
      },
      { root, rootMargin: NEAR },
    )
  }

  watch(place: Element, told: Told): () => void {
    this.told.set(place, told)
    this.observer.observe(place)
    return () => this.observer.unobserve(place)
  }
}

const lists = new WeakMap<Element, Nearness>()

function nearnessIn(list: Element): Nearness {
  const known = lists.get(list) ?? new Nearness(list)
  lists.set(list, known)
  return known
}

/** False until a place in a list has come near what the list shows, and until its turn. `list` is a selector. */
export function useTurnWhenNear(place: RefObject<HTMLElement | null>, list: string): boolean {
  const [isMine, setMine] = useState(false)
  useEffect(() => {
    if (isMine) return
    let stepBack: (() => void) | undefined
    const unwatch = nearnessIn(place.current!.closest(list)!).watch(place.current!, (isNear, isSeen) => {
      stepBack?.()
      stepBack = isNear ? inTurn(() => flushSync(() => setMine(true)), isSeen) : undefined
    })
    return () => {
      unwatch()
      stepBack?.()
    }
  }, [place, list, isMine])
  return isMine
}
