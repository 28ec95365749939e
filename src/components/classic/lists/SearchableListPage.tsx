import { useEffect, useRef, useState, type ReactNode } from 'react'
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
  const { action, store, title, icon, searchRoute, appBarButtons, onSearchFinish, match } = props
  const [query, setQuery] = useState(match.params.search ?? '')
  const [isTyping, setIsTyping] = useState(false)

  const list = usePagedFetch(query, async (page) => {
    const params = { query, page }
    if ((await action(params)) === null) return null
    const records = PagedStore[store].getData(params) as (EntityRow<Name> | undefined)[]
    return records.filter((record) => record !== undefined)
  })

  const hasTyped = useRef(false)
  useEffect(() => {
    if (!hasTyped.current || list.isLoading) return
    hasTyped.current = false
    onSearchFinish?.()
  })

  const search = (text: string) => {
    hasTyped.current = true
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
            onTypingStart={() => setIsTyping(true)}
            onChange={search}
          />
        </div>
      </Screen.SubToolbar>
      <Screen.Content>
        {isTyping || list.isLoading ? (
          <LoadingCards icon={icon} />
        ) : (
          <PagedCards list={list} cards={list.nodes.map((record) => toCard(record, props))} />
        )}
      </Screen.Content>
    </Screen>
  )
}

function toCard<Name extends PagedName>(
  record: EntityRow<Name>,
  { layoutGenerator, addTagsToCard = true }: SearchableListPageProps<Name>,
): CardItem {
  const card = { ...layoutGenerator(record), key: String(record.id) }
  const { tags } = record as { tags?: readonly Tag[] | null }
  if (!addTagsToCard || !tags?.length) return card
  return { ...card, rows: [...(card.rows ?? []), { text: <TagList tags={tags} /> }] }
}
