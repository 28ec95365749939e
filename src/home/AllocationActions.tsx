import { IonButton } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import type { MyDayAllocationFragment } from '#/data/dashboard/documents'
import { trackingAllocationActions } from '#/allocations/trackingAllocationActions'
import { t } from '#/foundation/texts/translator'
import { AddTimesheetItem } from './AddTimesheetItem'
import { CheckInItem } from './CheckInItem'
import { shiftTense } from './shiftTense'
import { usePassingTime } from '#/foundation/hooks'
import './AllocationActions.css'

export interface WithAllocation {
  allocation: MyDayAllocationFragment
}

/** The one step that a worker can take next with an allocation. */
export const AllocationActions = observer(function AllocationActions({ allocation }: WithAllocation) {
  if (allocation.timesheetGlobalId) return null
  switch (allocation.status?.name) {
    case 'pending':
      return <AnswerButtons allocation={allocation} canDecline />
    case 'declined':
      return <AnswerButtons allocation={allocation} />
    case 'confirmed':
      return <WorkItem allocation={allocation} />
    default:
      return null
  }
})

function AnswerButtons({ allocation, canDecline = false }: WithAllocation & { canDecline?: boolean }) {
  const { confirm, decline } = trackingAllocationActions(allocation)
  return (
    <div className="allocation-answer">
      {canDecline && (
        <IonButton fill="clear" color="dark" onClick={decline}>
          {t('Decline')}
        </IonButton>
      )}
      <IonButton fill="solid" onClick={confirm}>
        {t('Confirm')}
      </IonButton>
    </div>
  )
}

const WorkItem = observer(function WorkItem({ allocation }: WithAllocation) {
  usePassingTime()
  const tense = shiftTense(allocation.shift?.startAt, allocation.shift?.endAt)
  if (tense === 'future') return null
  const isCheckIn = tense === 'live' && AppStore.settingIsTrue(PlatformSettingKey.allowCheckInOut)
  return isCheckIn ? <CheckInItem allocation={allocation} /> : <AddTimesheetItem allocation={allocation} />
})
