/*
 * Fetches the user's results page by page, by the given filter, and shows them as cards. Results
 * in progress can be deleted and open for further editing, while submitted ones can only be read.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { FilterChoice, FilterValues } from '#/components/classic/filterFields'
import { FailedList } from '#/components/classic/lists/FailedList'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import { getFormResultList } from '#/data/queryapi/reads'
import { OfflineStore } from '#/offline/OfflineStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { isoDatePart } from '#/util/dates'
import { askToDelete } from './askToDelete'
import { FormResultCardList } from './FormResultCardList'

const pageSize = 5
/**
 * Null, undefined and an empty text all count as no date.
 */
const dayOf = (date: unknown) => (date ? isoDatePart(String(date)) : undefined)

/** The user's results, unfinished or handed in. */
export const ResultsTab = observer(function ResultsTab({
  inProgress,
  filter,
}: {
  inProgress: boolean
  filter: FilterValues
}) {
  const { isOffline } = OfflineStore
  // Counts deletions only to change the key below: after one, the last entry goes from 0 to 1 and
  // the list is fetched anew.
  const [deleted, setDeleted] = useState(0)
  const form_id = (filter.form as FilterChoice | null | undefined)?.value
  const from = dayOf(filter.dateFrom)
  const to = dayOf(filter.dateTo)
  // The key has to name whatever the request depends on. One date is enough for a range, whose
  // other end is then undefined.
  const list = usePagedFetch(
    JSON.stringify([inProgress, form_id, from, to, deleted]),
    (page) =>
      getFormResultList({
        inProgress,
        form_id,
        dateRange: from || to ? [from, to] : undefined,
        page,
        limit: pageSize,
        extra: true,
      }),
    // The device's own list comes whole.
    isOffline ? Infinity : pageSize,
  )
  // Takes the place of the whole list, cards already loaded included, until a retry succeeds.
  if (list.hasFailed) return <FailedList onRetry={list.loadMore} />
  return (
    <FormResultCardList
      formResults={list.nodes}
      isLoading={list.isLoading}
      canLoadMore={list.hasMore}
      onLoadMore={list.loadMore}
      onDelete={
        inProgress ? (result) => askToDelete(result, () => setDeleted((count) => count + 1)) : undefined
      }
      onClick={
        inProgress
          ? ({ id, form }) =>
              RouteStore.push('/form/:id/inprogress/:form_result_id', { id: form.id, form_result_id: id })
          : undefined
      }
    />
  )
})
