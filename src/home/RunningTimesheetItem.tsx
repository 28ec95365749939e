import { cafe, exitOutline, play, swapHorizontal } from 'ionicons/icons'
import { DateTime } from 'luxon'
import { useState } from 'react'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { formatTime } from '#/util/dates'
import { ActivityPickerModal } from '#/dailylog/ActivityPickerModal'
import { isBreak, type TimesheetEntry } from '#/timesheets/record/entries'
import type { ActivityEntityFragment } from '#/data/dashboard/documents'
import { withOffsets } from '#/timesheets/record/zones'
import { useTimer } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { recommendedFor } from './recommendedFor'
import { RoundButton } from './RoundButton'
import type { WithTimesheet } from './TimesheetSection'
import './RunningTimesheetItem.css'

interface RunningTimesheetItemProps extends WithTimesheet {
  /** What the worker does now. */
  running: TimesheetEntry
  /** What they worked on last. */
  activity: ActivityEntityFragment | null
  isCheckOutDisabled: boolean
  /** Back to work from a break. */
  onWork: () => void
  onBreak: () => void
  onActivity: (activity: ActivityEntityFragment) => void
  onCheckOut: () => void
}

/** The clock of a timesheet that runs, with everything that can be tapped meanwhile. */
export function RunningTimesheetItem(props: RunningTimesheetItemProps) {
  const { running, activity, timesheet, isCheckOutDisabled } = props
  const [isChoosing, setChoosing] = useState(false)
  const startAt = DateTime.fromISO(withOffsets(running).startAt!, { setZone: true })
  const { diff } = useTimer({ startAt, autoRun: true })
  const isOnBreak = isBreak(running)

  const pause = isOnBreak
    ? { icon: play, color: 'success', caption: t('timesheet.endBreak'), onClick: props.onWork }
    : { icon: cafe, color: 'warning', caption: t('timesheet.startBreak.button'), onClick: props.onBreak }
  const choose = () => {
    LegacyAnalytics.track('My Day', 'Timesheets', 'Check-in Start New Activity')
    setChoosing(true)
  }
  return (
    <div
      className={isOnBreak ? 'running-timesheet on-break' : 'running-timesheet'}
      data-testid="running-timesheet"
    >
      <div className="headline-4">{isOnBreak ? t('Break') : activity?.name}</div>
      <div className="running-timesheet-timer" role="timer">
        {diff}
      </div>
      <div className="body-3">{`${t('timesheet.startedAt')} ${formatTime(startAt)}`}</div>
      <div className="running-timesheet-buttons">
        <RoundButton data-testid="breakButton" {...pause} />
        <RoundButton
          data-testid="newActivityButton"
          icon={swapHorizontal}
          caption={t('timesheet.newActivity.button')}
          onClick={choose}
        />
        <RoundButton
          data-testid="checkOutButton"
          icon={exitOutline}
          color="tertiary"
          caption={t('timesheet.checkOut.button')}
          disabled={isCheckOutDisabled}
          onClick={props.onCheckOut}
        />
      </div>
      <ActivityPickerModal
        isOpen={isChoosing}
        getRecommendedIds={() => recommendedFor(timesheet.trackingAllocation?.order, timesheet.site?.project)}
        onStart={props.onActivity}
        onClose={() => setChoosing(false)}
      />
    </div>
  )
}
