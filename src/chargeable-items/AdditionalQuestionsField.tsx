import { IonContent, IonIcon } from '@ionic/react'
import { useFormikContext } from 'formik'
import { chevronForward } from 'ionicons/icons'
import { useState } from 'react'
import { FieldRow } from '#/components/kit/FieldRow'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { Sheet, SheetHeader } from '#/components/kit/Sheet'
import type { FieldMetadata } from '#/forms-engine'
import { AdditionalQuestionsForm } from '#/forms/additional/AdditionalQuestionsForm'
import { answerText } from '#/forms/answers/answers'
import { t } from '#/foundation/texts/translator'
import type { ChargeableItemFormValues } from './chargeableItemValues'

/** What the tenant wants to know besides, with the answers so far; a tap opens them. */
export function AdditionalQuestionsField({ questions }: { questions: readonly FieldMetadata[] }) {
  const { values, setFieldValue } = useFormikContext<ChargeableItemFormValues>()
  const [isOpen, setOpen] = useState(false)
  const answers = values.form?.answers ?? []
  const close = () => setOpen(false)
  return (
    <>
      <SectionHeader text={t('AdditionalQuestions')} />
      <FieldRow
        singleItem
        onClick={() => setOpen(true)}
        end={<IonIcon icon={chevronForward} color="secondary" className="field-row-chevron" />}
      >
        {questions.map(({ id, question, is_required }) => (
          <div key={id} className="chargeable-item-question">
            <div className="caption">
              {question}
              {is_required && <span className="danger"> ({t('required')})</span>}
            </div>
            <div className="body-1">{answerText(answers.find(({ field_id }) => field_id === id)) || '-'}</div>
          </div>
        ))}
      </FieldRow>
      <Sheet isOpen={isOpen} onClose={close}>
        <SheetHeader title={t('AdditionalQuestions')} backText={t('Cancel')} onBack={close} />
        <IonContent className="ion-padding">
          <AdditionalQuestionsForm
            questions={questions}
            answers={answers}
            onSubmit={(given) => {
              void setFieldValue('form', { questions, answers: given })
              close()
            }}
          />
        </IonContent>
      </Sheet>
    </>
  )
}
