import { IonButton, IonCard, IonSpinner } from '@ionic/react'
import type { WorkerOrderShiftDetailsFragment } from '#/data/dashboard/documents'
import { useBusy } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { shiftTimeRangeText } from '../shiftTimes'
import './RequestableShiftCard.css'

interface RequestableShiftCardProps {
  shift: WorkerOrderShiftDetailsFragment
  onRequestClicked: () => Promise<void>
}

export function RequestableShiftCard({ shift, onRequestClicked }: RequestableShiftCardProps) {
  const { startAt, endAt, workerRole, description, isRequested } = shift
  const [isBusy, whileBusy] = useBusy()
  return (
    <IonCard className="requestable-shift">
      <div className="requestable-shift-texts">
        <div className="body-3 requestable-shift-note">{shiftTimeRangeText(startAt, endAt)}</div>
        <div className="headline-4">{workerRole?.name}</div>
        <div className="body-3 requestable-shift-note">{description}</div>
      </div>
      <IonButton
        size="small"
        fill={isRequested ? 'solid' : 'outline'}
        disabled={!!isRequested || isBusy}
        onClick={() => void whileBusy(onRequestClicked())}
      >
        {isBusy ? (
          <IonSpinner name="crescent" />
        ) : isRequested ? (
          t('orders.requestableShift.requested')
        ) : (
          `${t('orders.requestableShift.request')} +`
        )}
      </IonButton>
    </IonCard>
  )
}
