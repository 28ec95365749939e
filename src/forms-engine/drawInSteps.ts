import {
  createContext,
  startTransition,
  use,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'

/** As many fields as a phone's screen holds; then so many more that no step holds up a finger. */
const firstFields = 12
const step = 24

interface Drawing {
  /** How many fields of each group are drawn by now. */
  limit: number
  tellOfMore: () => void
}

export const DrawingContext = createContext<Drawing>({ limit: Infinity, tellOfMore: () => undefined })

/** Draws a long form from its beginning: what can be seen stands a second sooner on a cheap phone. */
export function useDrawing(onDrawn: () => () => void): Drawing {
  const [limit, setLimit] = useState(firstFields)
  const cutAt = useRef(0)
  useEffect(() => (cutAt.current === limit ? undefined : onDrawn()), [limit, onDrawn])
  return useMemo(() => {
    const tellOfMore = () => {
      cutAt.current = limit
      startTransition(() => setLimit((now) => Math.max(now, limit + step)))
    }
    return { limit, tellOfMore }
  }, [limit])
}

/**
 * The part of a group's fields, or of a repeating field's items, whose turn has come. What is on the page stays: somebody
 * may be at work there.
 */
export function useDrawnPart<Part>(parts: readonly Part[], fieldsInEach = 1): readonly Part[] {
  const { limit, tellOfMore } = use(DrawingContext)
  const count = Math.ceil(limit / fieldsInEach)
  const [drawn] = useState(() => new Set<Part>())
  const isCut = parts.length > count
  const fresh = parts.filter((part) => !drawn.has(part))
  const waiting = new Set(isCut ? fresh.slice(Math.max(count - parts.length + fresh.length, 0)) : [])
  const shown = isCut ? parts.filter((part) => !waiting.has(part)) : parts
  useLayoutEffect(() => {
    if (isCut) tellOfMore()
  }, [isCut, tellOfMore])
  useLayoutEffect(() => {
    drawn.clear()
    for (const part of shown) drawn.add(part)
  })
  return shown
}
