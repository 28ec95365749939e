import { IonButton, IonModal } from '@ionic/react'
import { t } from '#/foundation/texts/translator'
import { MonthCalendar, type MonthCalendarProps } from './MonthCalendar'
import { useHasOpened } from './useHasOpened'
import './CalendarModal.css'

export interface CalendarModalProps extends MonthCalendarProps {
  isOpen: boolean
  /** The sheet stays open when a day is chosen: the caller closes it. */
  onClose: () => void
}

/** A month calendar at the bottom of the screen; each opening starts at the month of the chosen day. */
export function CalendarModal({ isOpen, onClose, ...calendar }: CalendarModalProps) {
  const hasOpened = useHasOpened(isOpen)
  if (!hasOpened) return null
  return (
    <IonModal className="calendar" aria-label={t('Date')} isOpen={isOpen} onDidDismiss={onClose}>
      <div className="calendar-panel">
        <MonthCalendar {...calendar} />
        <IonButton fill="clear" color="primary" className="calendar-cancel" onClick={onClose}>
          {t('Cancel')}
        </IonButton>
      </div>
    </IonModal>
  )
}
