import { observer } from 'mobx-react-lite'
import type { EditedFormResult } from '#/data/queryapi/offline/formDrafts'
import type { Form } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { FormProgressStore } from '#/offline/progressStores'
import type { SavedItem } from '#/offline/SavedItemsStore'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { ReviewDetails } from '../review/ReviewDetails'
import { reviewOfDraft } from '../review/reviewOfDraft'
import { ReviewPage } from '../review/ReviewPage'

function reviewOf(draft: SavedItem, showMissingQuestions: boolean): ReviewDetails {
  const { form, allocation } = draft.item as EditedFormResult & { form: Partial<Form> }
  const review = reviewOfDraft(draft, form, 'forms.review.heading', showMissingQuestions)
  const { require_geolocation: requireGeolocation } = form
  return { ...review, template: { ...review.template, allocationDate: allocation?.date, requireGeolocation } }
}

/** A form on the device, as it will read when it is submitted. */
export const ReviewForm = observer(function ReviewForm({ match }: RouteProps<'/form/:id/review/:savedId'>) {
  const draft = FormProgressStore.get(match.params.savedId)
  const cancel = () => {
    RouteStore.back()
    LegacyAnalytics.track('Forms', 'Review', 'On Back Click')
  }
  return (
    <ReviewPage
      location={match.url}
      review={(showMissing) => draft && reviewOf(draft, showMissing)}
      typeLabel="forms.review.formId"
      answersTitle="forms.review.details"
      onToggleMissing={(isOn) =>
        LegacyAnalytics.track('Forms', 'Review', `On Toggle Answers ${isOn ? 'On' : 'Off'}`)
      }
      buttons={[{ buttonText: t('Cancel'), variant: 'ghost', color: 'secondary', onClick: cancel }]}
    />
  )
})
