import { FormPage } from '#/components/classic/FormPage'
import { AdditionalQuestionsForm } from '#/forms/additional/AdditionalQuestionsForm'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { inDiary } from '../parts/inDiary'
import { useTyped } from '../parts/useTyped'

/** What the tenant wants to know of each day. */
export const AddAdditionalQuestions = inDiary(function Questions() {
  const { additionalQuestions, selectedOrderStore } = SiteDiaryStore
  const [typed, keep] = useTyped<object[]>('questions')
  return (
    <FormPage title={t('siteDiary.additionalQuestions')} onClose={RouteStore.popModal}>
      <AdditionalQuestionsForm
        questions={additionalQuestions?.fields ?? []}
        answers={typed ?? selectedOrderStore?.additionalAnswers}
        onChange={keep}
        onSubmit={(answers) => {
          selectedOrderStore?.setAdditionalAnswers(answers)
          RouteStore.popModal()
        }}
      />
    </FormPage>
  )
})
