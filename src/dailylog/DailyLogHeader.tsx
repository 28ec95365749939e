import { useReactiveVar } from '@apollo/client/react'
import { DateTime } from 'luxon'
import { memo, useDeferredValue, useEffect, useMemo, useRef, useState } from 'react'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { formatDecimalHours } from '#/util/dates'
import { classNames } from '#/components/kit/classNames'
import { DateBar } from '#/components/kit/DateBar'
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
  const { hours, extend } = usePayableHours(selected)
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
      renderDay={(date, isSelected) => {
        const total = hours[date.toISODate()!]
        return total === undefined ? (
          <span className="payable-time-to-come" />
        ) : (
          <PayableTimeLabel totalPayableTime={total} isSelected={isSelected} />
        )
      }}
    />
  )
})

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
