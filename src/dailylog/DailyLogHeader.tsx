import { useReactiveVar } from '@apollo/client/react'
import { IonButton, IonSkeletonText } from '@ionic/react'
import { DateTime } from 'luxon'
import { useEffect, useMemo, useRef, useState } from 'react'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { formatDecimalHours } from '#/util/dates'
import { classNames } from '#/components/kit/classNames'
import { DateCard } from '#/components/kit/DateCard'
import { DateStrip } from '#/components/kit/DateStrip'
import { MonthPickerButton } from '#/components/kit/MonthPickerButton'
import { selectedDailyLogDate } from '#/data/dashboard/dailyLogRange'
import { t } from '#/foundation/texts/translator'
import { extendPayableHours, loadDayIndicators, loadPayableHours } from './payableHours'
import './DailyLogHeader.css'

interface DailyLogHeaderProps {
  onDateSelected: (date: DateTime) => void
  onTodayClicked: () => void
}

/** The hours by date; a day that is missing is still being asked for. */
function usePayableHours(selected: DateTime) {
  const [hours, setHours] = useState<Record<string, number>>({})
  const newest = useRef<Promise<unknown>>(undefined)
  const show = (loading: Promise<Record<string, number>> | undefined) => {
    if (!loading) return
    newest.current = loading
    void loading.then((loaded) => newest.current === loading && setHours(loaded))
  }
  useEffect(() => show(loadPayableHours()), [])
  useEffect(() => show(extendPayableHours(selected)), [selected])
  return { hours, extend: (date: DateTime) => show(extendPayableHours(date)) }
}

/** The months and days of the daily log, each day with its paid hours. */
export function DailyLogHeader({ onDateSelected, onTodayClicked }: DailyLogHeaderProps) {
  const iso = useReactiveVar(selectedDailyLogDate)
  const selected = useMemo(() => DateTime.fromISO(iso), [iso])
  const [visible, setVisible] = useState<DateTime>(selected)
  const [shown, setShown] = useState(selected)
  const [stripKey, setStripKey] = useState(0)
  const { hours, extend } = usePayableHours(selected)
  if (shown !== selected) {
    setShown(selected)
    setVisible(selected)
  }

  const choose = (date: DateTime) => {
    onDateSelected(date)
    LegacyAnalytics.track('DailyLog', 'List', 'Horizontal Date Selected')
  }
  const chooseInCalendar = (date: DateTime) => {
    choose(date)
    // The strip begins anew there: gliding over months would take long.
    setStripKey((key) => key + 1)
    LegacyAnalytics.track('DailyLog', 'Calendar', 'Date Selected')
  }
  return (
    <div className="daily-log-header">
      <div className="daily-log-header-top">
        <MonthPickerButton
          selectedDate={selected}
          visibleDate={visible}
          onDateSelected={chooseInCalendar}
          onOpened={() => LegacyAnalytics.track('DailyLog', 'Calendar', 'Opened')}
          onClosed={() => LegacyAnalytics.track('DailyLog', 'Calendar', 'Closed')}
          onLoadIndicators={loadDayIndicators}
        />
        <IonButton fill="clear" onClick={onTodayClicked}>
          {t('dailyLog.today')}
        </IonButton>
      </div>
      <DateStrip
        key={stripKey}
        selectedDate={selected}
        onDateSelected={choose}
        onScroll={(date) => !date.hasSame(visible, 'month') && setVisible(date)}
        onScrollEnd={extend}
        renderDateCard={({ date, selectedDate, onDateClicked }) => {
          const isSelected = date.hasSame(selectedDate, 'day')
          const total = hours[date.toISODate()!]
          return (
            <DateCard
              weekDay={date.toFormat('ccc')}
              dayOfMonth={date.day}
              isSelected={isSelected}
              onClick={() => onDateClicked(date)}
              render={() =>
                total === undefined ? (
                  <PayableTimeSkeleton />
                ) : (
                  <PayableTimeLabel totalPayableTime={total} isSelected={isSelected} />
                )
              }
            />
          )
        }}
      />
    </div>
  )
}

const PayableTimeLabel = ({
  totalPayableTime,
  isSelected,
}: {
  totalPayableTime: number
  isSelected: boolean
}) => (
  <span className={classNames('payable-time', isSelected && 'selected')}>
    {t('dailyLog.payableTime', formatDecimalHours(totalPayableTime))}
  </span>
)

/** As high as the hours that come in its place. */
const PayableTimeSkeleton = () => (
  <IonSkeletonText animated style={{ width: 40, height: 10, margin: '2px 0' }} />
)
