import { IonButton } from '@ionic/react'
import { flushSync } from 'react-dom'
import { useSteady } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { usePicturesComing } from '#/state/media'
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
  const isWaiting = usePicturesComing()
  const [save, submit] = [useSteady(props.onSave), useSteady(props.onSubmit)]
  /** The page may decide otherwise once it knows the text that was just typed. */
  const press = (action: () => void) => () => {
    flushSync(writePendingTexts)
    action()
  }
  return (
    <>
      {!resubmitText && (
        <IonButton fill="clear" disabled={disableSave || isWaiting} onClick={press(save)}>
          {t('timesheet.save')}
        </IonButton>
      )}
      <IonButton disabled={disableSubmit || isWaiting} onClick={press(submit)}>
        {resubmitText ?? t('timesheet.signAndSubmit')}
      </IonButton>
    </>
  )
}
