/*
 * Lists one day's entries below a search field: local drafts, then diaries from the server, then
 * orders without a diary. `SiteDiaryDayList` owns the search text and the fetch of the day's
 * diaries, and `Entries` turns the result into cards. The search narrows drafts and diaries
 * locally, but is handed on to the new cards, which send it with their own query. Those cards
 * mount only once the diaries have loaded, since they need the set of orders to leave out.
 */
import { useState } from 'react'
import { SearchInput } from '#/components/classic/inputs/SearchInput'
import { FailedList } from '#/components/classic/lists/FailedList'
import { DayPager } from '#/components/DayPager'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import { getSiteDiaryList } from '#/data/queryapi/reads'
import type { ListedSiteDiary } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { formatSiteDiaryIdentifierFromOrderDbId } from '#/sitediary/siteDiaryIdentifier'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { PagedList } from '#/util/listPaging'
import { listSiteDiaryDrafts, type SiteDiaryDraft } from '../loading/drafts'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryLoadingSkeleton } from '../parts/SiteDiaryLoadingSkeleton'
import { trackSiteDiaryEvent } from '../parts/trackSiteDiaryEvent'
import { cardHolds, cardOfDiary, cardOfDraft } from './diaryCards'
import { NewOrderSiteDiaryCards, NewSiteDiaryCards, openCurrentDesign } from './NewDiaryCards'
import { SiteDiaryListCard } from './SiteDiaryListCard'
import { useShortWait } from './useShortWait'

interface SiteDiaryDayListProps {
  /** "YYYY-MM-DD" */
  selectedDate: string
  /**
   * Called once for a swipe with a negative day count, whatever its size; other swipes call
   * `onNext`. The parent then changes `selectedDate`, which also keys the pager, so each day gets
   * a fresh one.
   */
  onPrevious: () => void
  onNext: () => void
}

/** The diaries of a day, drafts first, and the orders that have none yet. */
export function SiteDiaryDayList({ selectedDate, onPrevious, onNext }: SiteDiaryDayListProps) {
  const [search, setSearch] = useState('')
  // While true, the skeleton replaces the pager and unmounts `Entries`, so the new cards are not
  // on screen with an outdated search.
  const [isTyping, setTyping] = useState(false)
  const isNewer = FeatureFlags.site_diary_v3.isEnabled()
  // The key joins the day with `signedCount`, so a changed count makes a different key for the
  // same day. The search is absent from it because this request does not depend on the search.
  const list = usePagedFetch(
    `${selectedDate} ${SiteDiaryEditState.signedCount}`,
    () => getSiteDiaryList({ date: selectedDate, includeInProgress: isNewer }),
    Infinity,
  )
  const isWaiting = useShortWait(list.isLoading)
  return (
    <>
      <div className="site-diary-search">
        <SearchInput
          helperText={t('siteDiary.search')}
          onTypingStart={() => setTyping(true)}
          onChange={(text) => {
            // Lower-cased once here, so `cardHolds` and the order queries all receive the same
            // form. The text is set before typing ends, so the entries come back with the new
            // search.
            setSearch(text.toLowerCase())
            setTyping(false)
          }}
        />
      </div>
      {isWaiting || isTyping ? (
        <SiteDiaryLoadingSkeleton />
      ) : (
        <DayPager
          key={selectedDate}
          placeholder={<SiteDiaryLoadingSkeleton />}
          onSwipe={(days) => (days < 0 ? onPrevious() : onNext())}
        >
          <Entries list={list} date={selectedDate} search={search} />
        </DayPager>
      )}
    </>
  )
}

interface EntriesProps {
  /** Until it is here, nobody knows which orders have a diary already. */
  list: PagedList<ListedSiteDiary>
  date: string
  search: string
}

function Entries({ list, date, search }: EntriesProps) {
  const { nodes: diaries, isLoading, hasFailed, loadMore } = list
  // Built from all diaries before the search is applied, so an order whose diary is hidden by the
  // search still counts as having one. It is empty until the list arrives.
  const onServer = new Set(diaries.map(({ order }) => order.id))
  // A draft gives way to a server diary of the same order. With server diaries for orders 4 and 7
  // and drafts for 7 and 9, only the draft for 9 is shown, and the new cards leave out 4, 7 and 9.
  const drafts = listSiteDiaryDrafts()
    .map((draft) => ({ draft, card: cardOfDraft(draft) }))
    .filter(
      ({ draft, card }) => draft.item.date === date && !onServer.has(card.orderId) && cardHolds(card, search),
    )
  const submitted = diaries
    .map((diary) => ({ diary, card: cardOfDiary(diary) }))
    .filter(({ card }) => cardHolds(card, search))
  // Both components accept the same props, so the flag only decides how orders are fetched and
  // what a click opens.
  const NewCards = FeatureFlags.site_diary_v3.isEnabled() ? NewSiteDiaryCards : NewOrderSiteDiaryCards
  return (
    <div className="site-diary-entries">
      {drafts.map(({ draft, card }) => (
        <SiteDiaryListCard key={draft.savedId} {...card} onClick={() => openDraft(draft)} />
      ))}
      {submitted.map(({ diary, card }) => (
        <SiteDiaryListCard key={diary.id} {...card} onClick={() => openDiary(diary)} />
      ))}
      {isLoading ? (
        <SiteDiaryLoadingSkeleton />
      ) : hasFailed ? (
        <FailedList onRetry={() => void loadMore()} />
      ) : (
        <NewCards
          date={date}
          search={search}
          completedOrderIds={new Set([...onServer, ...drafts.map(({ card }) => card.orderId)])}
          hasSavedOrSubmitted={submitted.length > 0 && drafts.length > 0}
        />
      )}
    </div>
  )
}

function openDraft({ savedId, item }: SiteDiaryDraft): void {
  // A draft is tracked by its date and opened by its `savedId`, the same kind of id that a newly
  // begun diary gets.
  trackSiteDiaryEvent('List', 'Saved Site Diary Selected', { date: item.date })
  RouteStore.push('/siteDiary/:id', { id: savedId })
}

function openDiary({ id, order, site_diary_date }: ListedSiteDiary): void {
  // The newer page is addressed by order and day instead of by the diary's own id, so the
  // timestamp is cut to its date part. This branch returns before the event below, which is
  // tracked for the older page only.
  if (FeatureFlags.site_diary_v3.isEnabled())
    return openCurrentDesign(formatSiteDiaryIdentifierFromOrderDbId(order.id, site_diary_date.slice(0, 10)))
  trackSiteDiaryEvent('List', 'Edit Site Diary Selected', { entity_id: id })
  RouteStore.push('/siteDiary/:id', { id })
}
