import { IonButton } from '@ionic/react'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'

/** Leads from a timesheet to its shift, if it has one. */
export function AllocationLink({ timesheet }: { timesheet: TimesheetFragment }) {
  const id = timesheet.trackingAllocation?.id
  return (
    id && (
      <IonButton fill="clear" onClick={() => RouteStore.push('/allocations-two/:id', { id })}>
        {t('dailyLog.allocations.viewDetails')}
      </IonButton>
    )
  )
}
