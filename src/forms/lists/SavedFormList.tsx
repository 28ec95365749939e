/*
 * Turns the drafts kept on the device into cards, one for each draft. The drafts give the form
 * ids, a fetch brings those forms, and each draft is matched with its form by id; failing that,
 * the form that lies within the draft is used. A draft with neither gets a plain card. The list
 * shows as loading until the progress store is ready and the fetch is done.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import type { CardItem } from '#/components/classic/cards/CardItem'
import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import type { EditedFormResult } from '#/data/queryapi/offline/formDrafts'
import { getSavedFormList } from '#/data/queryapi/reads'
import type { Form } from '#/data/queryapi/records'
import { formStatusLabel } from '#/foundation/texts/statusLabels'
import { t } from '#/foundation/texts/translator'
import { FormProgressStore } from '#/offline/progressStores'
import type { SavedItem } from '#/offline/SavedItemsStore'
import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import { makeFormattedDate } from '#/util/dates'
import { subjectRows } from './subjectRows'

/** Cards of the forms that the device holds. */
export const SavedFormList = observer(function SavedFormList({
  savedForms,
}: {
  savedForms: readonly SavedItem[]
}) {
  // Distinct and sorted by number, so that the same forms give the same fetch key in whatever
  // order the drafts come: 12, 3, 12 becomes `drafts 3,12`.
  const ids = [...new Set(savedForms.map(({ id }) => id))].sort((a, b) => a - b)
  const { nodes: forms, isLoading } = usePagedFetch(
    `drafts ${ids.join()}`,
    async () => (ids.length > 0 ? getSavedFormList({ ids }) : []),
    Infinity,
  )
  const { isReady } = FormProgressStore
  // Tracked when the store becomes ready, with the count of that moment; drafts that come or go
  // later don't send it again.
  useEffect(() => {
    if (isReady) AnalyticsTracker.track('LoadSavedForms', { count: savedForms.length })
  }, [isReady]) // oxlint-disable-line react/exhaustive-deps
  return (
    <GroupedCardList
      isLoading={!isReady || isLoading}
      loadingIcon="form"
      cards={savedForms.map((draft) =>
        toCard(
          draft,
          forms.find(({ id }) => Number(id) === Number(draft.id)),
        ),
      )}
    />
  )
})

/** A draft that was made here has its form with it. */
const formIn = ({ item }: SavedItem): Form | undefined => {
  const { form } = item as { form?: object }
  // An object without `display_meta` doesn't count as a form, and its draft is treated as having
  // none.
  return form && 'display_meta' in form ? (form as Form) : undefined
}

function toCard(draft: SavedItem, known: Form | undefined): CardItem {
  const { savedId, title, updatedTime, item } = draft
  const form = known ?? formIn(draft)
  // Without a form there is no id to link to, so this card has no `onClick`. An empty title counts
  // as none.
  if (!form)
    return {
      key: savedId,
      title: title || t('savedforms.noTitle'),
      subheader: t('savedforms.formUnavailable'),
    }
  const { default_status: status } = form
  return {
    key: savedId,
    title: form.title,
    subheader: makeFormattedDate(updatedTime, 'timeZone').as('longStringDateTime'),
    statusText: status && formStatusLabel({ name: status.name ?? '', label: status.label ?? '' }),
    statusColor: status?.color ?? undefined,
    rows: subjectRows(item as EditedFormResult, (name) => form[`require_${name}`]),
    onClick: { location: '/form/:id/saved/:saved_id', params: { id: form.id, saved_id: savedId } },
  }
}
