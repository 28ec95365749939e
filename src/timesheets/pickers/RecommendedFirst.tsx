/*
 * Shows recommended items first and holds back a second list until the user asks for it. The
 * caller brings the drawing of both; what is decided here is which recommended items match the
 * search and whether the others are open.
 */
import { ListHeader } from '#/components/kit/SectionHeader'
import { type ReactNode, useState } from 'react'
import { EmptyListMessage } from '#/components/kit/EmptyListMessage'
import { ShowOthersRow } from '#/components/kit/ShowOthersRow'

interface RecommendedFirstProps<Item> {
  /** What the caller recommends; nothing shows the others at once. */
  recommended: readonly Item[]
  nameOf: (item: Item) => string | null
  search: string
  title?: string
  emptyMessage: string
  showOthersText: string
  othersTitle: string
  rows: (items: readonly Item[]) => ReactNode
  /**
   * An element that the caller creates at once but that mounts only when it is returned here, so
   * hooks inside it, such as a query, don't run before the tap.
   */
  others: ReactNode
}

/** The records that the caller recommends, and all the others behind a tap. */
export function RecommendedFirst<Item>(props: RecommendedFirstProps<Item>) {
  const { recommended, nameOf, search, title, emptyMessage, showOthersText, othersTitle, rows, others } =
    props
  // Goes from false to true and not back, so a new search leaves the others open. It has to stay
  // above the early return, or the number of hooks would change when the recommendations become
  // empty.
  const [showsOthers, setShowsOthers] = useState(false)
  if (recommended.length === 0) return others
  // Case is ignored on both sides: "mia" finds "Mia Torres". An item whose name is null gives
  // undefined and drops out, whatever the search.
  const found = recommended.filter((item) => nameOf(item)?.toLowerCase().includes(search.toLowerCase()))
  return (
    <>
      <ListHeader text={title} />
      {found.length > 0 ? rows(found) : <EmptyListMessage message={emptyMessage} />}
      {showsOthers ? (
        <>
          <ListHeader text={othersTitle} />
          {others}
        </>
      ) : (
        <ShowOthersRow text={showOthersText} onClick={() => setShowsOthers(true)} />
      )}
    </>
  )
}
