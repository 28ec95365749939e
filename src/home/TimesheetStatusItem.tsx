import { alertCircle, checkmarkCircle } from 'ionicons/icons'
import { timesheetStatusLabels } from '#/components/kit/timesheetStatus'
import { openTimesheetOrRetry } from '#/timesheets/openTimesheetOrRetry'
import { useTimesheetReadOnly } from '#/timesheets/readOnly'
import { cacheId } from '#/data/dashboard/cacheId'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { useOfflineOperationErrors } from '#/offline/queue/useOfflineOperationErrors'
import { DayRow } from './DayRow'
import type { WithTimesheet } from './TimesheetSection'

/** A timesheet that is not being tracked: how far it is, and whether it has reached the server. */
export function TimesheetStatusItem({ timesheet }: WithTimesheet) {
  const { offline } = useOffline()
  const { failedOperation } = useOfflineOperationErrors(cacheId('Timesheet', timesheet.id))
  const { modifiedByOther } = useTimesheetReadOnly(timesheet)
  const status = timesheet.statusV2 ?? 'PENDING_SUBMISSION'
  const label = t(timesheetStatusLabels[status])
  const hasFailed = !offline && !!failedOperation
  const isPending = status === 'PENDING_SUBMISSION'
  return (
    <DayRow
      data-testid="timesheet-status"
      icon={hasFailed || isPending ? alertCircle : checkmarkCircle}
      iconColor={hasFailed ? 'danger' : isPending ? 'warning' : 'success'}
      title={t('Timesheet')}
      lines={[modifiedByOther ? t('shifts.statusBy', label, modifiedByOther) : label]}
      error={hasFailed ? t('shifts.error') : undefined}
      onClick={() => openTimesheetOrRetry(timesheet.id, failedOperation)}
    />
  )
}
