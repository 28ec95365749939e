import { IonButton } from '@ionic/react'
import { playCircle } from 'ionicons/icons'
import type { ActivityEntityFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { DayRow } from './DayRow'

interface StoppedTimesheetItemProps {
  activity: ActivityEntityFragment | null
  isCheckOutDisabled: boolean
  onWork: () => void
  onCheckOut: () => void
}

/** A timesheet that nobody checked out of, and whose work was ended by work elsewhere. */
export function StoppedTimesheetItem(props: StoppedTimesheetItemProps) {
  const { activity, isCheckOutDisabled, onWork, onCheckOut } = props
  return (
    <>
      <DayRow
        data-testid="resumeButton"
        isAction
        icon={playCircle}
        title={t('timesheet.resume')}
        lines={activity ? [activity.name] : []}
        onClick={onWork}
      />
      <div className="allocation-answer">
        <IonButton
          fill="outline"
          data-testid="checkOutButton"
          disabled={isCheckOutDisabled}
          onClick={onCheckOut}
        >
          {t('timesheet.checkOut.button')}
        </IonButton>
      </div>
    </>
  )
}
