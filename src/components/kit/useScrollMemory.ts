import { useLayoutEffect, useRef, useState, type RefObject } from 'react'
import { RouteStore } from '#/state/navigation/RouteStore'

/** Whoever comes back to a page finds it where they left it, as soon as it has its content again. */
export function useScrollMemory(hasContent: boolean): RefObject<HTMLIonContentElement | null> {
  const content = useRef<HTMLIonContentElement>(null)
  const [path] = useState(() => RouteStore.location.pathname)
  useLayoutEffect(() => {
    if (!hasContent) return
    const scroller: { current: HTMLElement | null } = { current: null }
    void content.current?.getScrollElement?.().then((element) => (scroller.current = element))
    RouteStore.restoreScroll(path, scroller)
    return () => RouteStore.saveScroll(path, scroller)
  }, [hasContent, path])
  return content
}
