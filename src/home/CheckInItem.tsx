import { playCircle, timeOutline } from 'ionicons/icons'
import { DateTime } from 'luxon'
import { useState } from 'react'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { selectedDateVar } from '#/state/selectedDate'
import { useHasOpened } from '#/components/kit/useHasOpened'
import { ActivityPickerModal } from '#/dailylog/ActivityPickerModal'
import { getRecentActivityIds } from '#/data/dashboard/recentActivityIds'
import { getDefaultActivity } from '#/timesheets/creation/defaultActivity'
import { useCheckIn } from '#/dailylog/useCheckIn'
import { t } from '#/foundation/texts/translator'
import type { WithAllocation } from './AllocationActions'
import { DayRow } from './DayRow'
import { recommendedFor } from './recommendedFor'

/** Lets the worker choose the first activity, and starts the work with it. */
export function CheckInItem({ allocation }: WithAllocation) {
  const [isChoosing, setChoosing] = useState(false)
  const hasOpened = useHasOpened(isChoosing)

  const choose = () => {
    LegacyAnalytics.track('My Day', 'Timesheets', 'Check-in Select Activity')
    setChoosing(true)
  }
  return (
    <>
      <DayRow
        data-testid="check-in-button"
        isAction
        icon={playCircle}
        title={t('timesheet.checkIn')}
        iconEnd={timeOutline}
        onClick={choose}
      />
      {hasOpened && (
        <FirstActivityPicker allocation={allocation} isOpen={isChoosing} onClose={() => setChoosing(false)} />
      )}
    </>
  )
}

interface FirstActivityPickerProps extends WithAllocation {
  isOpen: boolean
  onClose: () => void
}

function FirstActivityPicker({ allocation, ...modal }: FirstActivityPickerProps) {
  const checkIn = useCheckIn(allocation)
  const { order, site } = allocation
  const defaultActivity = getDefaultActivity({
    recentActivityId: getRecentActivityIds()[0],
    projectId: site?.project?.id,
    orderId: order?.orderId,
  })
  const start = async (selectedActivity: Parameters<typeof checkIn>[0]['selectedActivity']) => {
    // Whoever comes before midnight has their work on the page of today, also when the phone has slept over the answer.
    const today = DateTime.now()
    if (await checkIn({ selectedActivity, defaultActivity })) selectedDateVar(today)
  }
  return (
    <ActivityPickerModal
      {...modal}
      getRecommendedIds={() => recommendedFor(order, site?.project)}
      defaultActivity={defaultActivity}
      onStart={(selectedActivity) => void start(selectedActivity)}
    />
  )
}
