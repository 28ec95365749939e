import { FormPage } from '#/components/classic/FormPage'
import { AdditionalQuestionsForm } from '#/forms/additional/AdditionalQuestionsForm'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { SiteDiaryLoader } from '../parts/SiteDiaryLoader'

export const AddAdditionalQuestions = ({
  match: { params },
}: RouteProps<'/siteDiary/:id/additionalQuestions/add'>) => (
  <SiteDiaryLoader siteDiaryId={params.id}>
    <Questions />
  </SiteDiaryLoader>
)

/** What the tenant wants to know of each day. */
function Questions() {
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
}
