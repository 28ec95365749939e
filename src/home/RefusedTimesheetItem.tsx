import { alertCircle } from 'ionicons/icons'
import { cacheId } from '#/data/dashboard/cacheId'
import { t } from '#/foundation/texts/translator'
import { getFailedGraphOperation } from '#/offline/queue/lookups'
import { openTimesheetOrRetry } from '#/timesheets/openTimesheetOrRetry'
import { useRefusal } from '#/timesheets/pages/useRefusal'
import { DayRow } from './DayRow'

/** While the clock of a shift runs: that the server has refused it, and why. */
export function RefusedTimesheetItem({ timesheetId }: { timesheetId: string }) {
  const reasons = useRefusal(timesheetId)
  if (!reasons) return null
  const open = () => {
    const failed = getFailedGraphOperation(cacheId('Timesheet', timesheetId))
    openTimesheetOrRetry(timesheetId, failed?.operation ?? null)
  }
  return (
    <DayRow
      data-testid="refused-timesheet"
      icon={alertCircle}
      iconColor="danger"
      title={t('timesheet.save.errorDialog.message')}
      error={reasons.join(' ')}
      onClick={open}
    />
  )
}
