import { IonButton } from '@ionic/react'
import { flushSync } from 'react-dom'
import { useSteady } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { writePendingTexts } from './pendingTexts'

interface TimesheetSaveButtonsProps {
  disableSave: boolean
  disableSubmit: boolean
  /** In place of both: what was signed is sent once more. */
  resubmitText?: string
  onSave: () => void
  onSubmit: () => void
}

/** For the footer of a page. */
export function TimesheetSaveButtons(props: TimesheetSaveButtonsProps) {
  const { disableSave, disableSubmit, resubmitText } = props
  const [save, submit] = [useSteady(props.onSave), useSteady(props.onSubmit)]
  /** The page may decide otherwise once it knows the text that was just typed. */
  const press = (action: () => void) => () => {
    flushSync(writePendingTexts)
    action()
  }
  return (
    <>
      {!resubmitText && (
        <IonButton fill="clear" disabled={disableSave} onClick={press(save)}>
          {t('timesheet.save')}
        </IonButton>
      )}
      <IonButton disabled={disableSubmit} onClick={press(submit)}>
        {resubmitText ?? t('timesheet.signAndSubmit')}
      </IonButton>
    </>
  )
}
