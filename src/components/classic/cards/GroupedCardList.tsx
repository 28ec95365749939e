import { t } from '#/foundation/texts/translator'
import type { IconName } from '../iconPictures'
import { EndOfList } from '../lists/EndOfList'
import { ListMessage } from '../lists/ListMessage'
import { foundText } from '../lists/foundText'
import { isCardGroup, type CardGroup, type CardItem } from './CardItem'
import { Cards } from './Cards'
import { LoadingCards } from './LoadingCards'
import { classNames } from '../../kit/classNames'

export interface GroupedCardListProps {
  cards?: readonly (CardItem | CardGroup)[]
  isLoading?: boolean
  loadingIcon?: IconName
  /** How many were asked for: a line under the cards tells whether these are all. */
  limit?: number
  /** Already translated. Stands over the list, and says enough when that is empty. */
  helperText?: string
  /** Translation keys. */
  customEmptyMessage?: string
  customCardGroupEmptyMessage?: string
  /** Loads the next page when the user comes near the end. */
  onLoadMore?: () => Promise<unknown>
  canLoadMore?: boolean
}

/** Cards and titled groups of cards, in the given order. */
export function GroupedCardList({
  cards = [],
  isLoading = false,
  loadingIcon,
  limit,
  helperText,
  customEmptyMessage = 'search.empty',
  customCardGroupEmptyMessage,
  onLoadMore,
  canLoadMore = false,
}: GroupedCardListProps) {
  if (isLoading) return <LoadingCards icon={loadingIcon} />

  const count = cards.reduce((sum, entry) => sum + (isCardGroup(entry) ? entry.cards.length : 1), 0)
  if (count === 0 && !helperText) return <ListMessage>{t(customEmptyMessage)}</ListMessage>

  const closing = onLoadMore ? !canLoadMore && t('search.noMoreItems') : limit && countText(count, limit)
  return (
    <>
      {helperText && <ListMessage>{helperText}</ListMessage>}
      {cards.map((entry) =>
        isCardGroup(entry) ? (
          <Group key={entry.groupTitle} {...entry} emptyMessage={customCardGroupEmptyMessage} />
        ) : (
          <Cards key={entry.key} cards={[entry]} />
        ),
      )}
      {closing && <ListMessage>{closing}</ListMessage>}
      {onLoadMore && canLoadMore && <EndOfList itemCount={count} onReached={onLoadMore} />}
    </>
  )
}

const countText = (count: number, limit: number) =>
  count < limit ? foundText(count) : t('search.helper', limit)

function Group({ groupTitle, cards, noMarginTop, emptyMessage }: CardGroup & { emptyMessage?: string }) {
  return (
    <section
      id={groupTitle}
      className={classNames('card-group', noMarginTop && 'no-margin')}
      data-testid="global-grouped-card-list"
    >
      <h2 className="card-group-title">{groupTitle}</h2>
      <Cards cards={cards} />
      {cards.length === 0 && emptyMessage && <ListMessage>{t(emptyMessage)}</ListMessage>}
    </section>
  )
}
