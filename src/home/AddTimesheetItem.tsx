import { addCircleOutline, timeOutline } from 'ionicons/icons'
import { LegacyAnalytics } from '#/app/analytics/LegacyAnalytics'
import { RouteStore } from '#/app/navigation/RouteStore'
import { PlatformSettingKey } from '#/app/settings/platformSettings'
import { AppStore } from '#/app/stores/AppStore'
import { makeLocalOnlyId } from '#/app/util/localIds'
import { createAllocationTimesheet } from '#/dailylog/timesheetCreation'
import { cacheId } from '#/data/dashboard/cacheId'
import { t } from '#/foundation/texts/translator'
import type { WithAllocation } from './AllocationActions'
import { DayRow } from './DayRow'

/** The timesheet of a shift that is not tracked. */
export function AddTimesheetItem({ allocation }: WithAllocation) {
  if (AppStore.settingIsTrue(PlatformSettingKey.hideAddTimesheetButtonConfirmedAllocation)) return null
  const add = () => {
    const id = createAllocationTimesheet({
      cacheIdentity: cacheId('TrackingAllocation', allocation.id),
      timesheetId: makeLocalOnlyId(),
      coordinates: null,
    })
    RouteStore.push('/timesheet/new/:id', { id })
    LegacyAnalytics.track('My Day', 'Timesheets', 'New Assigned Timesheet')
  }
  return (
    <DayRow
      data-testid="add-timesheet-button"
      isAction
      icon={addCircleOutline}
      title={t('Timesheet')}
      iconEnd={timeOutline}
      onClick={add}
    />
  )
}
