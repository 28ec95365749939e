import { FormPage } from '#/components/classic/FormPage'
import { AdditionalQuestionsForm } from '#/forms/additional/AdditionalQuestionsForm'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { inDiary } from '../parts/inDiary'

/** What the tenant wants to know of each day. */
export const AddAdditionalQuestions = inDiary(function Questions() {
  const { additionalQuestions, selectedOrderStore } = SiteDiaryStore
  return (
    <FormPage title={t('siteDiary.additionalQuestions')} onClose={RouteStore.popModal}>
      <AdditionalQuestionsForm
        questions={additionalQuestions?.fields ?? []}
        answers={selectedOrderStore?.additionalAnswers}
        onSubmit={(answers) => {
          selectedOrderStore?.setAdditionalAnswers(answers)
          RouteStore.popModal()
        }}
      />
    </FormPage>
  )
})
