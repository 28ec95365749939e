import { IonContent, IonList } from '@ionic/react'
import { useRef, useState } from 'react'
import { FormSheet, UnsavedChanges, useFormSheet } from '#/components/kit/FormSheet'
import { InlineNotice } from '#/components/kit/InlineNotice'
import { ItemField } from '#/components/kit/ItemField'
import { SheetHeader } from '#/components/kit/Sheet'
import { classNames } from '#/components/kit/classNames'
import { runBehindDialog } from '#/components/kit/runBehindDialog'
import type { ResultDataEntry } from '#/forms-engine'
import { AdditionalQuestionsForm } from '#/forms/additional/AdditionalQuestionsForm'
import { answerText, getUnansweredRequiredFields } from '#/forms/answers/answers'
import { t } from '#/foundation/texts/translator'
import { SectionAccordion } from '../parts/SectionAccordion'
import type { SectionProps } from '../parts/SectionProps'
import { useSaveSiteDiary } from '../useSaveSiteDiary'
import { answersEdit, type DiaryQuestions, readDiaryQuestions } from './diaryQuestions'
import './AdditionalQuestionsSection.css'

/** What the tenant wants to know of each day. */
export function AdditionalQuestionsSection({ siteDiaryIdentifier, siteDiary }: SectionProps) {
  const [isOpen, setOpen] = useState(false)
  const asked = readDiaryQuestions(siteDiary)
  if (asked.questions.fields.length === 0) return null
  const missing = getUnansweredRequiredFields(asked.questions, asked.answers)
  const isInvalid = missing.length > 0
  const rows = asked.questions.fields
    .map((field) => ({
      field,
      answer: answerText(asked.answers.find(({ field_id }) => field_id === field.id)),
    }))
    .filter(({ field, answer }) => answer || missing.includes(field))
  return (
    <>
      <SectionAccordion
        title={t('siteDiary.additionalQuestionsCapitalized')}
        isInvalid={isInvalid}
        action={{ text: t('Edit'), onClick: () => setOpen(true) }}
      >
        <IonList className={classNames('card-list', isInvalid && 'diary-answers-missing')}>
          {rows.map(({ field, answer }, index) => (
            <ItemField
              key={field.id}
              readonly
              label={`${field.question}${field.is_required ? ' *' : ''}`}
              value={answer || t('siteDiary.answerRequired')}
              readonlyTextColor={answer ? undefined : 'secondary'}
              noLine={index === rows.length - 1}
            />
          ))}
        </IonList>
        {isInvalid && (
          <InlineNotice severity="alert" message={t('siteDiary.pleaseCompleteRequiredQuestions')} />
        )}
      </SectionAccordion>
      <FormSheet isOpen={isOpen} onClose={() => setOpen(false)}>
        <Questions asked={asked} siteDiaryIdentifier={siteDiaryIdentifier} />
      </FormSheet>
    </>
  )
}

interface QuestionsProps extends Pick<SectionProps, 'siteDiaryIdentifier'> {
  asked: DiaryQuestions
}

function Questions({ asked, siteDiaryIdentifier }: QuestionsProps) {
  const { cancel, done } = useFormSheet()
  const [isChanged, setChanged] = useState(false)
  // The form tells its answers once when it has settled: in its own words, which the stored ones need not be.
  const before = useRef<string>(undefined)
  const note = (answers: ResultDataEntry[]) => {
    const text = JSON.stringify(answers)
    before.current ??= text
    setChanged(text !== before.current)
  }
  const [begun] = useState(asked)
  const { send } = useSaveSiteDiary(siteDiaryIdentifier)
  const save = (given: ResultDataEntry[]) =>
    runBehindDialog(
      {
        headerLoading: t('siteDiary.additionalQuestions.save'),
        messageLoading: t('siteDiary.additionalQuestions.saving'),
        messageSuccess: t('siteDiary.additionalQuestions.save.success'),
        messageError: t('siteDiary.additionalQuestions.save.error'),
      },
      async () => (await send(answersEdit(begun, given))) ?? { success: false },
      done,
    )
  return (
    <>
      <SheetHeader title={t('siteDiary.additionalQuestions')} backText={t('Cancel')} onBack={cancel} />
      <IonContent className="ion-padding">
        <AdditionalQuestionsForm
          questions={asked.questions.fields}
          answers={asked.answers}
          onChange={note}
          onSubmit={save}
        />
      </IonContent>
      <UnsavedChanges exist={isChanged} />
    </>
  )
}
