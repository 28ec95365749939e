import { IonList } from '@ionic/react'
import { ItemField } from '#/components/kit/ItemField'
import { classNames } from '#/components/kit/classNames'
import type { FieldMetadata } from '#/forms-engine'
import { answerText, getUnansweredRequiredFields } from '#/forms/answers/answers'
import { t } from '#/foundation/texts/translator'
import type { DiaryQuestions } from './diaryQuestions'
import './AdditionalAnswerList.css'

/** What was answered, and what has to be. */
export function AdditionalAnswerList({ questions, answers }: DiaryQuestions) {
  const missing = getUnansweredRequiredFields(questions, answers)
  const textOf = ({ id }: FieldMetadata) => answerText(answers.find(({ field_id }) => field_id === id))
  const shown = questions.fields.filter((field) => textOf(field) || missing.includes(field))
  return (
    <IonList className={classNames('card-list', missing.length > 0 && 'diary-answers-missing')}>
      {shown.map((field, index) => (
        <ItemField
          key={field.id}
          readonly
          label={`${field.question}${field.is_required ? ' *' : ''}`}
          value={textOf(field) || t('siteDiary.answerRequired')}
          readonlyTextColor={textOf(field) ? undefined : 'secondary'}
          noLine={index === shown.length - 1}
        />
      ))}
    </IonList>
  )
}
