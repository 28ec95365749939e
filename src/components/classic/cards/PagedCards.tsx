import { queryApiPageSize } from '#/data/queryapi/fetching/ListQueryParams'
import { t } from '#/foundation/texts/translator'
import type { PagedList } from '#/util/listPaging'
import { EndOfList } from '../lists/EndOfList'
import { FailedList } from '../lists/FailedList'
import { foundText } from '../lists/foundText'
import { ListMessage } from '../lists/ListMessage'
import type { CardItem } from './CardItem'
import { Cards } from './Cards'

interface PagedCardsProps {
  list: Pick<PagedList<unknown>, 'hasFailed' | 'hasMore' | 'loadMore'>
  cards: readonly CardItem[]
}

/** The cards of a list that has come, what there is to say about their number, and the next page when its turn comes. */
export function PagedCards({ list, cards }: PagedCardsProps) {
  const { hasFailed, hasMore, loadMore } = list
  if (hasFailed) return <FailedList onRetry={loadMore} />
  return (
    <>
      <Cards cards={cards} />
      {hasMore ? (
        <EndOfList itemCount={cards.length} onReached={loadMore} />
      ) : (
        <ListMessage>{closingText(cards.length)}</ListMessage>
      )}
    </>
  )
}

function closingText(count: number): string {
  if (count === 0) return t('search.empty')
  return count > queryApiPageSize ? t('search.noMoreItems') : foundText(count)
}
