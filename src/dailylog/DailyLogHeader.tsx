import { useReactiveVar } from '@apollo/client/react'
import { DateTime } from 'luxon'
import { memo, useDeferredValue, useEffect, useMemo, useRef, useState } from 'react'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { formatDecimalHours } from '#/util/dates'
import { classNames } from '#/components/kit/classNames'
import { DateBar } from '#/components/kit/DateBar'
import { type DateRange, selectedDailyLogDate } from '#/data/dashboard/dailyLogRange'
import { fragments } from '#/data/dashboard/documents'
import { useKnownRecord } from '#/data/dashboard/useKnownRecord'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { extendPayableHours, loadDayIndicators, loadPayableHours } from './payableHours'
import './DailyLogHeader.css'

interface DailyLogHeaderProps {
  onDateSelected: (date: DateTime) => void
  onTodayClicked: () => void
}

/** The days whose hours were asked for; all others are still to come. */
function usePayableHours(selected: DateTime) {
  const { offline } = useOffline()
  const [answered, setAnswered] = useState<DateRange>()
  const newest = useRef<Promise<unknown>>(undefined)
  const show = (loading: Promise<DateRange> | undefined) => {
    if (!loading) return
    newest.current = loading
    void loading.then((days) => newest.current === loading && setAnswered(days))
  }
  useEffect(() => show(loadPayableHours()), [offline])
  useEffect(() => show(extendPayableHours(selected)), [selected])
  return {
    isAnswered: (date: string) => !!answered && answered.startAt <= date && date <= answered.endAt,
    extend: (date: DateTime) => show(extendPayableHours(date)),
  }
}

/** The months and days of the daily log, each day with its paid hours. It follows a list that moves, and never holds it up. */
export const DailyLogHeader = (props: DailyLogHeaderProps) => (
  <Days {...props} date={useDeferredValue(useReactiveVar(selectedDailyLogDate))} />
)

const Days = memo(function Days({
  date,
  onDateSelected,
  onTodayClicked,
}: DailyLogHeaderProps & { date: string }) {
  const selected = useMemo(() => DateTime.fromISO(date), [date])
  const { isAnswered, extend } = usePayableHours(selected)
  return (
    <DateBar
      date={selected}
      onDateSelected={(date, from) => {
        onDateSelected(date)
        LegacyAnalytics.track('DailyLog', 'List', 'Horizontal Date Selected')
        if (from !== 'strip') LegacyAnalytics.track('DailyLog', 'Calendar', 'Date Selected')
      }}
      onTodayClicked={onTodayClicked}
      onOpened={() => LegacyAnalytics.track('DailyLog', 'Calendar', 'Opened')}
      onClosed={() => LegacyAnalytics.track('DailyLog', 'Calendar', 'Closed')}
      onLoadIndicators={loadDayIndicators}
      onScrollEnd={extend}
      renderDay={(day, isSelected) => {
        const date = day.toISODate()!
        return isAnswered(date) ? (
          <PayableTime date={date} isSelected={isSelected} />
        ) : (
          <span className="payable-time-to-come" />
        )
      }}
    />
  )
})

/** A day that the device doesn't know is not one on which nobody worked. */
function PayableTime({ date, isSelected }: { date: string; isSelected: boolean }) {
  const day = useKnownRecord('DailyLog', date, fragments.dailyLogHours, 'dailyLogHours')
  return <PayableTimeLabel totalPayableTime={day?.payableHours} isSelected={isSelected} />
}

const PayableTimeLabel = ({
  totalPayableTime,
  isSelected,
}: {
  totalPayableTime: number | null | undefined
  isSelected: boolean
}) => (
  <span className={classNames('payable-time', isSelected && 'selected')}>
    {typeof totalPayableTime === 'number'
      ? t('dailyLog.payableTime', formatDecimalHours(totalPayableTime))
      : '-'}
  </span>
)
