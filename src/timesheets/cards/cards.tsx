import { IonButton, IonIcon } from '@ionic/react'
import { chevronDown, moon, timeOutline } from 'ionicons/icons'
import type { DateTime } from 'luxon'
import type { MouseEvent } from 'react'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { formatDecimalHours, formatTime, formatTimeRange, isOffDay } from '#/util/dates'
import type { TimesheetStatusV2 } from '#/data/dashboard/documents'
import { useTimer } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { TimesheetCardFrame, type TimesheetCardLook } from './CardFrame'

type EntryType = 'Labour' | 'Break'
type Time = DateTime | null | undefined

/** A tap on a part of the card is not one on the card. */
const alone = (action: () => void) => (event: MouseEvent) => {
  event.stopPropagation()
  action()
}

interface ShiftTimesProps {
  /** The timesheet's day, when it isn't that on which the work began. */
  date?: string
  startAt: Time
  endAt: Time
  payableTime: number
}

/** When a shift was, with a moon for work on another day, and the hours that are paid. */
function ShiftTimes({ date, startAt, endAt, payableTime }: ShiftTimesProps) {
  return (
    <div className="timesheet-card-times body-3">
      <div>
        {startAt && endAt && formatTimeRange(startAt.toISO()!, endAt.toISO()!)}
        {startAt && endAt && isOffDay(date ?? startAt, startAt, endAt) && (
          <IonIcon icon={moon} data-testid="overnight" />
        )}
      </div>
      <div>{t('dailyLog.payableTime', formatDecimalHours(payableTime))}</div>
    </div>
  )
}

interface TimesheetTaskCardProps extends TimesheetCardLook {
  status: TimesheetStatusV2
  date: string
  roleName?: string | null
  shiftStart: Time
  shiftEnd: Time
  /** Hours. */
  payableTime: number
  shiftSummary: string
}

/** A timesheet that is not being tracked. */
export function TimesheetTaskCard(props: TimesheetTaskCardProps) {
  const { date, roleName, shiftStart, shiftEnd, payableTime, shiftSummary, ...frame } = props
  return (
    <TimesheetCardFrame {...frame}>
      <div className="caption">{t('Task')}</div>
      <div className="body-1">{roleName}</div>
      <hr className="timesheet-card-divider" />
      <div className="body-3">{shiftSummary}</div>
      <ShiftTimes date={date} startAt={shiftStart} endAt={shiftEnd} payableTime={payableTime} />
    </TimesheetCardFrame>
  )
}

/** The activity that comes next, to be changed by a tap. */
export const NextActivity = ({ name, onClick }: { name?: string | null; onClick: () => void }) => (
  <button type="button" className="next-activity" onClick={alone(onClick)}>
    <div className="caption">
      {t('timesheet.nextActivity')}
      <IonIcon icon={chevronDown} aria-hidden="true" />
    </div>
    {name}
  </button>
)

interface CurrentActivityCardProps extends TimesheetCardLook {
  currentActivityType: EntryType
  /** What is worked on, or was before the break. */
  activityName?: string | null
  lastActivityStartAt: DateTime
  isButtonDisabled?: boolean
  onNewActivity: () => void
  onEndBreak: () => void
}

/** A timesheet that runs. */
export function CurrentActivityCard(props: CurrentActivityCardProps) {
  const { currentActivityType, activityName, lastActivityStartAt, isButtonDisabled, ...rest } = props
  const { onNewActivity, onEndBreak, ...frame } = rest
  const { diff } = useTimer({ startAt: lastActivityStartAt, autoRun: true })
  const isOnBreak = currentActivityType === 'Break'
  const chooseNext = () => {
    LegacyAnalytics.track('DailyLog', 'List', 'End Break Select Activity')
    onNewActivity()
  }
  return (
    <TimesheetCardFrame {...frame} status="STARTED">
      {isOnBreak ? (
        <div className="body-1">{t('timesheet.onBreak')}</div>
      ) : (
        <>
          <div className="caption">{t('timesheet.currentActivity')}</div>
          <div className="body-1">{activityName}</div>
        </>
      )}
      <hr className="timesheet-card-divider" />
      <div className="timesheet-card-timer" role="timer">
        <IonIcon icon={timeOutline} aria-hidden="true" />
        {diff}
      </div>
      <div className="caption">{`${t('timesheet.startedAt')} ${formatTime(lastActivityStartAt)}`}</div>
      {isOnBreak && (
        <>
          <hr className="timesheet-card-divider" />
          <div className="timesheet-card-row">
            <NextActivity name={activityName} onClick={chooseNext} />
            <IonButton disabled={isButtonDisabled} onClick={alone(onEndBreak)}>
              {t('timesheet.endBreak')}
            </IonButton>
          </div>
        </>
      )}
    </TimesheetCardFrame>
  )
}

interface ActivitySummaryCardProps extends TimesheetCardLook {
  currentActivityType: EntryType
  activityName?: string | null
  startAt: Time
  endAt: Time
  payableTime: number
}

/** A timesheet that nobody checked out of, and in which nothing runs. */
export function ActivitySummaryCard(props: ActivitySummaryCardProps) {
  const { currentActivityType, activityName, startAt, endAt, payableTime, ...frame } = props
  return (
    <TimesheetCardFrame {...frame} status="STARTED">
      {currentActivityType === 'Break' ? (
        <div className="body-1">{t('Break')}</div>
      ) : (
        <>
          <div className="caption">{t('Activity')}</div>
          <div className="body-1">{activityName}</div>
        </>
      )}
      <ShiftTimes startAt={startAt} endAt={endAt} payableTime={payableTime} />
    </TimesheetCardFrame>
  )
}
