import { FormPage } from '#/components/classic/FormPage'
import type { ResultDataEntry } from '#/forms-engine'
import { AdditionalQuestionsForm } from '#/forms/additional/AdditionalQuestionsForm'
import { answerText } from '#/forms/answers/answers'
import { answersByQuestion, isSameAnswer } from '#/forms/answers/answersByQuestion'
import { t } from '#/foundation/texts/translator'
import { told } from '#/state/edits'
import { RouteStore } from '#/state/navigation/RouteStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { inDiary } from '../parts/inDiary'
import { useTyped } from '../parts/useTyped'

/** What the tenant wants to know of each day. */
export const AddAdditionalQuestions = inDiary(function Questions() {
  const questions = SiteDiaryStore.additionalQuestions?.fields ?? []
  const toValues = (answers: object[] | null | undefined) =>
    answersByQuestion(questions, answers as ResultDataEntry[] | null | undefined)
  const { initial, keep, save } = useTyped('questions', {
    find: () => toValues(SiteDiaryStore.selectedOrderStore?.additionalAnswers),
    isSame: isSameAnswer,
    describe: (id, newest) =>
      told(questions.find((field) => String(field.id) === id)?.question ?? '', answerText(newest[id])),
  })
  return (
    <FormPage title={t('siteDiary.additionalQuestions')} onClose={RouteStore.popModal}>
      <AdditionalQuestionsForm
        questions={questions}
        answers={Object.values(initial ?? {})}
        onChange={(answers) => keep(toValues(answers))}
        onSubmit={(answers) =>
          save(toValues(answers), (values) =>
            SiteDiaryStore.selectedOrderStore?.setAdditionalAnswers(Object.values(values)),
          )
        }
      />
    </FormPage>
  )
})
