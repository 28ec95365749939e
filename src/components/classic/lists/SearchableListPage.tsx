import { memo, startTransition, useEffect, useRef, useState, type ReactNode } from 'react'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import type { EntityRow } from '#/data/queryapi/stores/entityTypes'
import { PagedStore, type PagedName } from '#/data/queryapi/stores/PagedStore'
import type { RouteMatch } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { RoutePattern } from '#/state/navigation/routes'
import type { CardItem, CompactCard, FullCard } from '../cards/CardItem'
import { LoadingCards } from '../cards/LoadingCards'
import { PagedCards } from '../cards/PagedCards'
import type { IconName } from '../iconPictures'
import { SearchInput } from '../inputs/SearchInput'
import { Screen } from '../Screen'
import { TagList, type Tag } from '../TagList'
import './lists.css'

export interface SearchableListPageProps<Name extends PagedName> {
  /** Reads one page into the collection of `store`, under just these parameters; null when it can't be had. */
  action: (params: { query: string; page: number }) => Promise<unknown>
  store: Name
  /** A translation key. */
  title: string
  icon: IconName
  /** Where the search text is kept, as the parameter `search`: the way back finds it again. */
  searchRoute: RoutePattern
  layoutGenerator: (record: EntityRow<Name>) => FullCard | CompactCard
  /** A last row with the record's tags. */
  addTagsToCard?: boolean
  appBarButtons?: ReactNode
  onSearchFinish?: () => void
  match: Pick<RouteMatch, 'params'>
}

const settlingTime = 1000

/** A whole page: a search over a list of cards that goes on as far as there are records. */
export function SearchableListPage<Name extends PagedName>(props: SearchableListPageProps<Name>) {
  const { title, icon, searchRoute, appBarButtons, match } = props
  const [query, setQuery] = useState(match.params.search ?? '')
  const [isTyping, setIsTyping] = useState(false)

  const search = (text: string) => {
    RouteStore.replace(searchRoute, { ...match.params, search: text })
    setIsTyping(false)
    setQuery(text)
  }

  return (
    <Screen title={title}>
      <Screen.AppBarButtons>{appBarButtons}</Screen.AppBarButtons>
      <Screen.SubToolbar>
        <div className="list-search">
          <SearchInput
            defaultSearch={query}
            settlingTime={settlingTime}
            // The letter shows first.
            onTypingStart={() => isTyping || startTransition(() => setIsTyping(true))}
            onChange={search}
          />
        </div>
      </Screen.SubToolbar>
      <Screen.Content>
        {isTyping && (
          <div className="list-settling">
            <div className="list-settling-cards">
              <LoadingCards icon={icon} />
            </div>
          </div>
        )}
        <Found {...props} query={query} />
      </Screen.Content>
    </Screen>
  )
}

function FoundRecords<Name extends PagedName>(props: SearchableListPageProps<Name> & { query: string }) {
  const { query, action, store, icon, onSearchFinish } = props
  const list = usePagedFetch(query, async (page) => {
    const params = { query, page }
    if ((await action(params)) === null) return null
    const records = PagedStore[store].getData(params) as (EntityRow<Name> | undefined)[]
    return records.filter((record) => record !== undefined)
  })

  const finished = useRef(query)
  useEffect(() => {
    if (list.isLoading || finished.current === query) return
    finished.current = query
    onSearchFinish?.()
  })
  if (list.isLoading) return <LoadingCards icon={icon} />
  return <PagedCards list={list} cards={list.nodes.map((record) => toCard(record, props))} />
}

/** Hundreds of cards are not drawn again at a keystroke. */
const Found = memo(FoundRecords) as typeof FoundRecords

function toCard<Name extends PagedName>(
  record: EntityRow<Name>,
  { layoutGenerator, addTagsToCard = true }: SearchableListPageProps<Name>,
): CardItem {
  const card = { ...layoutGenerator(record), key: String(record.id) }
  const { tags } = record as { tags?: readonly Tag[] | null }
  if (!addTagsToCard || !tags?.length) return card
  return { ...card, rows: [...(card.rows ?? []), { text: <TagList tags={tags} /> }] }
}
