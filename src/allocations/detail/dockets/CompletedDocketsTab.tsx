import { observer } from 'mobx-react-lite'
import { GlobalButton } from '#/components/classic/GlobalButton'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { CompletedDocketList } from '#/dockets/list/CompletedDocketList'
import { RequiredFormQueue } from '#/forms/required/RequiredFormQueue'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { afterRequiredForms } from '../../operations/afterRequiredForms'
import { canCheckInToday, isFutureAllocation } from '../../operations/allocationDay'
import { CheckOutButton } from '../../operations/CheckOutButton'
import { useOneAtATime } from '#/foundation/hooks'
import type { InCrewMode } from '../InCrewMode'

/** The signed dockets of an order, which can go along with the worker's timesheet. */
export const CompletedDocketsTab = observer(function CompletedDocketsTab({
  allocation,
  isCrewAllocation,
}: InCrewMode) {
  const oneAtATime = useOneAtATime()
  const { status, timesheet, check_in_time } = allocation
  const isOpen = !OfflineStore.isOffline && !isCrewAllocation && !timesheet
  const checksIn = canCheckInToday(allocation)
  const canAdd = isOpen && !checksIn && status.name === 'confirmed' && !isFutureAllocation(allocation)
  const actionsFor = ({ id }: { id: number }) => {
    if (canAdd)
      return (
        <GlobalButton
          buttonText={t('AddToTimesheet')}
          onClick={() => void oneAtATime(() => addToTimesheet(allocation, id))}
        />
      )
    return isOpen && checksIn && check_in_time ? (
      <CheckOutButton allocation={allocation} showTimer={false} digitalDocketId={id} />
    ) : null
  }
  return <CompletedDocketList filter={{}} orderId={allocation.order.id} actionsFor={actionsFor} />
})

function addToTimesheet(allocation: LegacyAllocation, docketId: number) {
  RequiredFormQueue.setDocketId(docketId)
  return afterRequiredForms('docket', allocation, () =>
    RouteStore.push('/allocation/:id/addtimesheet/digitaldocket/:digital_doc_id', {
      id: allocation.id,
      digital_doc_id: docketId,
    }),
  )
}
