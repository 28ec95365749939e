import { DateTime } from 'luxon'
import { useState } from 'react'
import { classNames } from '#/components/kit/classNames'
import { useHasOpened } from '#/components/kit/useHasOpened'
import { t } from '#/foundation/texts/translator'
import { GlobalButton } from '../../GlobalButton'
import { CalendarMonth, monthHeight, type DayDots } from './CalendarMonth'
import { CalendarYear, yearHeight } from './CalendarYear'
import { VirtualRows } from './VirtualRows'
import './DatePickerPanel.css'

interface DatePickerPanelProps {
  /** "YYYY-MM-DD" */
  date: string | undefined
  onChange: (date: string) => void
  yearRange: readonly [first: number, last: number]
  lastDay?: string
  indicators?: DayDots
}

/** Months to scroll through, and beside them the years for a longer way. */
export function DatePickerPanel({ date, onChange, yearRange, lastDay, indicators }: DatePickerPanelProps) {
  const [firstYear, lastYear] = yearRange
  const years = lastYear - firstYear + 1
  const [today] = useState(() => DateTime.now().toISODate())
  const [currentYear] = today.split('-').map(Number)

  /** The nearest one that there is. */
  const getYearIndex = (year: number) => Math.min(Math.max(year - firstYear, 0), years - 1)
  const getMonthIndex = (month: number, year: number) =>
    Math.min(Math.max((year - firstYear) * 12 + month - 1, 0), years * 12 - 1)
  const [shownMonth, setShownMonth] = useState(() => {
    const [year, month] = (date ?? today).split('-').map(Number)
    return { index: getMonthIndex(month, year) }
  })
  const [shownYear, setShownYear] = useState(() => ({ index: getYearIndex(currentYear) }))
  const [isYearView, setIsYearView] = useState(false)
  const hasShownYears = useHasOpened(isYearView)

  const openYear = (year: number) => {
    setShownYear({ index: getYearIndex(year) })
    setIsYearView(true)
  }
  const openMonth = (year: number, month: number) => {
    setShownMonth({ index: getMonthIndex(month, year) })
    setIsYearView(false)
  }
  const days = { selected: date, today }

  return (
    <div className="date-picker-panel">
      <div className={classNames('date-picker-views', !isYearView && 'months')}>
        <div className="date-picker-view" inert={!isYearView}>
          {hasShownYears && (
            <VirtualRows
              count={years}
              rowHeight={yearHeight}
              overscan={3}
              shown={shownYear}
              renderRow={(index) => (
                <CalendarYear year={firstYear + index} {...days} onMonthClick={openMonth} />
              )}
            />
          )}
        </div>
        <div className="date-picker-view" inert={isYearView}>
          <VirtualRows
            count={years * 12}
            rowHeight={monthHeight}
            overscan={2}
            shown={shownMonth}
            renderRow={(index) => (
              <CalendarMonth
                year={firstYear + Math.floor(index / 12)}
                month={(index % 12) + 1}
                {...days}
                lastDay={lastDay}
                indicators={indicators}
                onDayClick={onChange}
                onYearClick={openYear}
              />
            )}
          />
        </div>
      </div>
      <div className="date-picker-now">
        {isYearView ? (
          <GlobalButton buttonText={t('CurrentYear')} variant="ghost" onClick={() => openYear(currentYear)} />
        ) : (
          <GlobalButton buttonText={t('Today')} variant="ghost" onClick={() => onChange(today)} />
        )}
      </div>
    </div>
  )
}
