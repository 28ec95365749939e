import { IonButton } from '@ionic/react'
import type { MouseEvent, ReactNode } from 'react'
import { allocationStatusClassNames, allocationStatusLabels } from '#/allocations/allocationStatus'
import { classNames } from '#/components/kit/classNames'
import type { AllocationStatusName } from '#/data/dashboard/documents'
import { useTurn } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { CardHeader } from '#/timesheets/cards/CardFrame'
import { NextActivity } from '#/timesheets/cards/cards'
import './TrackingAllocationCardView.css'

interface TrackingAllocationCardViewProps {
  className?: string
  status: AllocationStatusName
  roleName?: string | null
  assetName?: string | null
  isButtonDisabled: boolean
  defaultActivityName?: string
  hideAddTimesheetButton: boolean
  onCardClick: () => void
  /** Absent while it isn't possible; its button shows that. */
  onConfirm?: () => void
  onDecline?: () => void
  /** Absent where the shift is not tracked: then a timesheet can be added. */
  onCheckIn?: () => void
  onAddTimesheet: () => void
  onOpenActivities: () => void
}

const alone = (action?: () => void) => (event: MouseEvent) => {
  event.stopPropagation()
  action?.()
}

/** A shift of the daily log without a timesheet, with the one step that the worker can take next. */
export function TrackingAllocationCardView(props: TrackingAllocationCardViewProps) {
  const { status, roleName, assetName, onConfirm, onDecline } = props
  const confirm = (
    <IonButton fill="outline" disabled={!onConfirm} onClick={alone(onConfirm)}>
      {t('Confirm')}
    </IonButton>
  )
  return (
    <div className={classNames('timesheet-card', props.className)} onClick={props.onCardClick}>
      <CardHeader
        title={t('dailyLog.allocation')}
        chip={allocationStatusClassNames[status]}
        label={t(allocationStatusLabels[status])}
      />
      <div className="timesheet-card-body">
        <div className="caption">{t('dailyLog.role')}</div>
        <div className="body-1">{roleName}</div>
        {assetName && <div className="body-3">{`${t('with')} ${assetName}`}</div>}
      </div>
      {status === 'pending' && (
        <Buttons>
          <IonButton fill="clear" disabled={!onDecline} onClick={alone(onDecline)}>
            {t('Decline')}
          </IonButton>
          {confirm}
        </Buttons>
      )}
      {status === 'declined' && <Buttons>{confirm}</Buttons>}
      {status === 'confirmed' && <WorkButtons {...props} />}
    </div>
  )
}

/** With their card they would be too much for one frame; their place is kept. */
const Buttons = ({ isDivided = false, children }: { isDivided?: boolean; children: ReactNode }) => {
  const isMyTurn = useTurn()
  return (
    <div className={classNames('allocation-buttons', isDivided && 'divided')}>{isMyTurn && children}</div>
  )
}

function WorkButtons(props: TrackingAllocationCardViewProps) {
  const { isButtonDisabled, onCheckIn } = props
  if (!onCheckIn)
    return props.hideAddTimesheetButton ? null : (
      <Buttons>
        <IonButton fill="outline" disabled={isButtonDisabled} onClick={alone(props.onAddTimesheet)}>
          {`+ ${t('Timesheet')}`}
        </IonButton>
      </Buttons>
    )
  return (
    <Buttons isDivided={!isButtonDisabled}>
      {!isButtonDisabled && (
        <NextActivity name={props.defaultActivityName} onClick={props.onOpenActivities} />
      )}
      <IonButton disabled={isButtonDisabled} onClick={alone(onCheckIn)}>
        {t('CheckIn')}
      </IonButton>
    </Buttons>
  )
}
