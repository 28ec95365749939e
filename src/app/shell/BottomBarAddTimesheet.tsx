import { observer } from 'mobx-react-lite'
import { AddTimesheetActionSheet } from '#/home/AddTimesheetActionSheet'
import { LegacyAnalytics } from '../analytics/LegacyAnalytics'
import { RouteStore } from '../navigation/RouteStore'
import { PlatformSettingKey } from '../settings/platformSettings'
import { AppStore } from '../stores/AppStore'

interface BottomBarAddTimesheetProps {
  isViewingActionSheet: boolean
  onDidDismiss: () => void
}

export const BottomBarAddTimesheet = observer(function BottomBarAddTimesheet(
  props: BottomBarAddTimesheetProps,
) {
  if (AppStore.settingIsTrue(PlatformSettingKey.hideTimesheetAddButton)) return null

  const add = () => {
    LegacyAnalytics.track('My Day', 'Timesheets', 'New Loose Timesheet')
    RouteStore.push('/timesheet/new/:id')
  }

  return (
    <AddTimesheetActionSheet
      isOpen={props.isViewingActionSheet}
      onAddTimesheet={add}
      onDidDismiss={props.onDidDismiss}
    />
  )
})
