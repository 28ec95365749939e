import { IonContent } from '@ionic/react'
import { useRef, useState } from 'react'
import { FormSheet, UnsavedChanges, useFormSheet } from '#/components/kit/FormSheet'
import { InlineNotice } from '#/components/kit/InlineNotice'
import { SheetHeader } from '#/components/kit/Sheet'
import { runBehindDialog } from '#/components/kit/runBehindDialog'
import type { ResultDataEntry } from '#/forms-engine'
import { AdditionalQuestionsForm } from '#/forms/additional/AdditionalQuestionsForm'
import { hasUnansweredRequiredFields } from '#/forms/answers/answers'
import { t } from '#/foundation/texts/translator'
import { SectionAccordion } from '../parts/SectionAccordion'
import type { SectionProps } from '../parts/SectionProps'
import { useSaveSiteDiary } from '../useSaveSiteDiary'
import { AdditionalAnswerList } from './AdditionalAnswerList'
import { answersEdit, type DiaryQuestions, readDiaryQuestions } from './diaryQuestions'

/** What the tenant wants to know of each day. */
export function AdditionalQuestionsSection({ siteDiaryIdentifier, siteDiary }: SectionProps) {
  const [isOpen, setOpen] = useState(false)
  const asked = readDiaryQuestions(siteDiary)
  if (asked.questions.fields.length === 0) return null
  const isInvalid = hasUnansweredRequiredFields(asked.questions, asked.answers)
  return (
    <>
      <SectionAccordion
        title={t('siteDiary.additionalQuestionsCapitalized')}
        isInvalid={isInvalid}
        action={{ text: t('Edit'), onClick: () => setOpen(true) }}
      >
        <AdditionalAnswerList {...asked} />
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
