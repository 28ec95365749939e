import { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { isCheckInStillOpen, isTooEarlyToCheckIn } from '#/allocations/checkInWindow'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { getProjectActivityIds } from '#/components/kit/recommendedActivities'
import type { ActivityEntityFragment, AllocationCardFragment } from '#/data/dashboard/documents'
import { addAllocationTimesheet } from '#/timesheets/creation/addTimesheet'
import { getDefaultActivity } from '#/timesheets/creation/defaultActivity'
import { canWriteTimesheets } from '#/timesheets/readOnly'
import { trackingAllocationActions } from '#/allocations/trackingAllocationActions'
import { ActivityPickerModal } from './ActivityPickerModal'
import { TrackingAllocationCardView } from './TrackingAllocationCardView'
import { useCheckIn } from './useCheckIn'

interface TrackingAllocationCardProps {
  trackingAllocation: AllocationCardFragment
  /** The day on which it is shown, "YYYY-MM-DD". */
  date: string
  offline: boolean
}

/** A shift in the feed of the daily log, until it has a timesheet. */
export const TrackingAllocationCard = observer(function TrackingAllocationCard({
  trackingAllocation: allocation,
  date,
  offline,
}: TrackingAllocationCardProps) {
  const [isChoosing, setChoosing] = useState(false)
  const checkIn = useCheckIn(allocation)
  if (allocation.timesheetGlobalId) return null

  const { shift, site, asset, status } = allocation
  const { view, confirm, decline } = trackingAllocationActions(allocation)
  const isCheckInAllowed = AppStore.settingIsTrue(PlatformSettingKey.allowCheckInOut)
  const isCheckInOffered = isCheckInAllowed && isCheckInStillOpen(shift?.endAt)
  const isConnected = canWriteTimesheets(offline)
  const isTooEarly = isCheckInAllowed
    ? isTooEarlyToCheckIn(shift?.startAt)
    : date > DateTime.now().toISODate()
  const projectId = site?.project?.id
  const defaultActivity = getDefaultActivity({ projectId })

  const start = (selectedActivity?: ActivityEntityFragment) =>
    void checkIn({ selectedActivity, defaultActivity })
  const choose = () => {
    LegacyAnalytics.track('DailyLog', 'List', 'Check-in Select Activity')
    setChoosing(true)
  }
  const addTimesheet = () => {
    addAllocationTimesheet(allocation.id)
    LegacyAnalytics.track('DailyLog', 'List', 'New Assigned Timesheet')
  }
  return (
    <>
      <TrackingAllocationCardView
        status={status?.name ?? 'new'}
        roleName={shift?.workerRole?.name}
        assetName={asset?.name}
        isButtonDisabled={!isConnected || isTooEarly}
        defaultActivityName={defaultActivity?.name}
        hideAddTimesheetButton={AppStore.settingIsTrue(
          PlatformSettingKey.hideAddTimesheetButtonConfirmedAllocation,
        )}
        onCardClick={view}
        onConfirm={isConnected ? confirm : undefined}
        onDecline={isConnected ? decline : undefined}
        onCheckIn={isCheckInOffered ? () => start() : undefined}
        onAddTimesheet={addTimesheet}
        onOpenActivities={choose}
      />
      <ActivityPickerModal
        isOpen={isChoosing}
        getRecommendedIds={() => (projectId ? getProjectActivityIds(projectId) : [])}
        onStart={start}
        onClose={() => setChoosing(false)}
      />
    </>
  )
})
