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

/** The part of a group's fields, or of a repeating field's items, whose turn has come. */
export function useDrawnPart<Part>(parts: readonly Part[], fieldsInEach = 1): readonly Part[] {
  const { limit, tellOfMore } = use(DrawingContext)
  const count = Math.ceil(limit / fieldsInEach)
  const isCut = parts.length > count
  useLayoutEffect(() => {
    if (isCut) tellOfMore()
  }, [isCut, tellOfMore])
  return isCut ? parts.slice(0, count) : parts
}
