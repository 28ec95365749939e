import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { EditedFormResult } from '#/data/queryapi/offline/formDrafts'
import type { Form } from '#/data/queryapi/records'
import type { FieldMetadata, ResultDataEntry } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { FormProgressStore } from '#/offline/progressStores'
import type { SavedItem } from '#/offline/SavedItemsStore'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { buildReviewAnswers } from '../review/buildReviewAnswers'
import type { ReviewDetails } from '../review/ReviewDetails'
import { ReviewPage } from '../review/ReviewPage'

const entities = ['client', 'project', 'supplier', 'asset', 'worker'] as const

function reviewOf(draft: SavedItem, showMissingQuestions: boolean): ReviewDetails {
  const item = draft.item as EditedFormResult
  const form = item.form as Partial<Form>
  const user = { name: AppStore.user?.fullName ?? '' }
  const chosen = entities.filter((entity) => item[entity])
  return {
    template: {
      id: draft.id,
      title: draft.title,
      heading: t('forms.review.heading', draft.id, draft.title),
      description: form.description,
      ...Object.fromEntries(chosen.map((entity) => [entity, { name: item[entity]!.label }])),
      createdAt: item.created_time ?? draft.createdTime,
      createdBy: item.created_by ? { name: item.created_by.full_name ?? '' } : user,
      submittedAt: draft.updatedTime,
      submittedBy: user,
      origin: 'Mobile',
      version: item.version ?? 1,
      allocationDate: item.allocation?.date,
      requireGeolocation: form.require_geolocation,
    },
    answers: buildReviewAnswers({
      answers: item.result_data as ResultDataEntry[],
      questions: (form.display_meta?.fields ?? []) as FieldMetadata[],
      showMissingQuestions,
      defaultQuestionCount: chosen.length,
    }),
  }
}

/** A form on the device, as it will read when it is submitted. */
export const ReviewForm = observer(function ReviewForm({ match }: RouteProps<'/form/:id/review/:savedId'>) {
  const [showMissingQuestions, setShowMissingQuestions] = useState(false)
  const draft = FormProgressStore.get(match.params.savedId)
  const cancel = () => {
    RouteStore.back()
    LegacyAnalytics.track('Forms', 'Review', 'On Back Click')
  }
  return (
    <ReviewPage
      location={match.url}
      details={draft ? reviewOf(draft, showMissingQuestions) : undefined}
      typeLabel="forms.review.formId"
      answersTitle="forms.review.details"
      showMissingQuestions={showMissingQuestions}
      onToggleMissing={(isOn) => {
        setShowMissingQuestions(isOn)
        LegacyAnalytics.track('Forms', 'Review', `On Toggle Answers ${isOn ? 'On' : 'Off'}`)
      }}
      buttons={[{ buttonText: t('Cancel'), variant: 'ghost', color: 'secondary', onClick: cancel }]}
    />
  )
})
