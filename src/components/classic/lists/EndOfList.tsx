import { useEffect, useRef, useState } from 'react'
import { t } from '#/foundation/texts/translator'
import { GlobalButton } from '../GlobalButton'
import { ListMessage } from './ListMessage'
import './lists.css'

interface EndOfListProps {
  /** Of the items above: a page that added none is asked for again only when the user says so. */
  itemCount: number
  /** Gets the next page; over when the items are there. */
  onReached: () => Promise<unknown>
  /** How near the end the next page is asked for, in pixels. */
  margin?: number
  /** Already translated: says that more is on its way. */
  loadingText?: string
}

/** Stands behind a list that has more, and asks for it when the user comes near. */
export function EndOfList({
  itemCount,
  onReached,
  margin = 100,
  loadingText = t('search.loadingMore'),
}: EndOfListProps) {
  const mark = useRef<HTMLDivElement>(null)
  const [isLoading, setIsLoading] = useState(false)
  const [askedAt, setAskedAt] = useState<number>()
  const isStuck = askedAt === itemCount && !isLoading
  // Another search may find just as many again.
  if (askedAt !== undefined && askedAt !== itemCount) setAskedAt(undefined)

  const load = () => {
    setIsLoading(true)
    setAskedAt(itemCount)
    void onReached().finally(() => setIsLoading(false))
  }

  useEffect(() => {
    if (isLoading || isStuck) return
    const observer = new IntersectionObserver((entries) => {
      if (entries.some(({ isIntersecting }) => isIntersecting)) load()
    })
    observer.observe(mark.current!)
    return () => observer.disconnect()
  })

  return (
    <div className="end-of-list" aria-busy={isLoading}>
      <div ref={mark} className="end-of-list-mark" style={{ height: margin }} />
      {isStuck ? (
        <GlobalButton buttonText={t('search.loadMore')} variant="ghost" onClick={load} />
      ) : (
        <ListMessage>{loadingText}</ListMessage>
      )}
    </div>
  )
}
