import { type RefObject, useEffect, useState } from 'react'
import { flushSync } from 'react-dom'
import { inTurn } from '#/util/turns'

/** False until it is one's turn to be drawn. */
export function useTurn(): boolean {
  const [isMine, setMine] = useState(false)
  useEffect(() => inTurn(() => flushSync(() => setMine(true))), [])
  return isMine
}

type Told = (isNear: boolean) => void

/** One for all places of a list: hundreds come at once. */
class Nearness {
  private readonly told = new WeakMap<Element, Told>()
  private readonly observer: IntersectionObserver

  constructor(root: Element) {
    this.observer = new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting } of entries) this.told.get(target)?.(isIntersecting)
      },
      { root, rootMargin: '100% 0px' },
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
    const unwatch = nearnessIn(place.current!.closest(list)!).watch(place.current!, (isNear) => {
      stepBack?.()
      stepBack = isNear ? inTurn(() => flushSync(() => setMine(true))) : undefined
    })
    return () => {
      unwatch()
      stepBack?.()
    }
  }, [place, list, isMine])
  return isMine
}
