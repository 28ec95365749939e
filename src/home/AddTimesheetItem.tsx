import { addCircleOutline, timeOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { addAllocationTimesheet } from '#/timesheets/creation/addTimesheet'
import { t } from '#/foundation/texts/translator'
import type { WithAllocation } from './AllocationActions'
import { DayRow } from './DayRow'

/** The timesheet of a shift that is not tracked. */
export const AddTimesheetItem = observer(function AddTimesheetItem({ allocation }: WithAllocation) {
  if (AppStore.settingIsTrue(PlatformSettingKey.hideAddTimesheetButtonConfirmedAllocation)) return null
  const add = () => {
    addAllocationTimesheet(allocation.id)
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
})
