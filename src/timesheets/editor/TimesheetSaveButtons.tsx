import { IonButton } from '@ionic/react'
import { useLayoutEffect, useRef } from 'react'
import { flushSync } from 'react-dom'
import { t } from '#/foundation/texts/translator'
import { writePendingTexts } from './pendingTexts'

interface TimesheetSaveButtonsProps {
  disableSave?: boolean
  disableSubmit?: boolean
  /** In place of both: what was signed is sent once more. */
  resubmitText?: string
  onSave?: () => void
  onSubmit: () => void
}

/** For the footer of a page. */
export function TimesheetSaveButtons(props: TimesheetSaveButtonsProps) {
  const { disableSave, disableSubmit, resubmitText, onSave } = props
  const newest = useRef(props)
  useLayoutEffect(() => {
    newest.current = props
  })
  /** The page may decide otherwise once it knows the text that was just typed. */
  const press = (action: 'onSave' | 'onSubmit') => () => {
    flushSync(writePendingTexts)
    newest.current[action]?.()
  }
  return (
    <>
      {onSave && !resubmitText && (
        <IonButton fill="clear" disabled={disableSave} onClick={press('onSave')}>
          {t('timesheet.save')}
        </IonButton>
      )}
      <IonButton disabled={disableSubmit} onClick={press('onSubmit')}>
        {resubmitText ?? t('timesheet.signAndSubmit')}
      </IonButton>
    </>
  )
}
