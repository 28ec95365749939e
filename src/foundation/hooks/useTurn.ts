import { type RefObject, useEffect, useState } from 'react'
import { flushSync } from 'react-dom'
import { inTurn } from '#/util/turns'

/** False until it is one's turn to be drawn. */
export function useTurn(): boolean {
  const [isMine, setMine] = useState(false)
  useEffect(() => inTurn(() => flushSync(() => setMine(true))), [])
  return isMine
}

/** False until a place in a list has come near what the list shows, and until its turn. `list` is a selector. */
export function useTurnWhenNear(place: RefObject<HTMLElement | null>, list: string): boolean {
  const [isMine, setMine] = useState(false)
  useEffect(() => {
    if (isMine) return
    let stepBack: (() => void) | undefined
    const observer = new IntersectionObserver(
      (entries) => {
        stepBack?.()
        if (entries.at(-1)!.isIntersecting) stepBack = inTurn(() => flushSync(() => setMine(true)))
      },
      { root: place.current!.closest(list), rootMargin: '100% 0px' },
    )
    observer.observe(place.current!)
    return () => {
      observer.disconnect()
      stepBack?.()
    }
  }, [place, list, isMine])
  return isMine
}
