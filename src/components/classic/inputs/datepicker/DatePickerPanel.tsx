import { DateTime } from 'luxon'
import { useState } from 'react'
import { t } from '#/foundation/texts/translator'
import { tss } from '#/foundation/theme'
import { GlobalButton } from '../../GlobalButton'
import { CalendarMonth, monthHeight, type DayDots } from './CalendarMonth'
import { CalendarYear, yearHeight } from './CalendarYear'
import { VirtualRows } from './VirtualRows'

interface DatePickerPanelProps {
  /** "YYYY-MM-DD" */
  date: string | undefined
  onChange: (date: string) => void
  yearRange: readonly [first: number, last: number]
  indicators?: DayDots
}

/** Months to scroll through, and beside them the years for a longer way. */
export function DatePickerPanel({ date, onChange, yearRange, indicators }: DatePickerPanelProps) {
  const [firstYear, lastYear] = yearRange
  const years = lastYear - firstYear + 1
  const [today] = useState(() => DateTime.now().toISODate())
  const [currentYear] = today.split('-').map(Number)
  const { classes, cx } = useStyles()

  /** The nearest one that there is. */
  const yearRow = (year: number) => ({ index: Math.min(Math.max(year - firstYear, 0), years - 1) })
  const monthRow = (year: number, month: number) => ({
    index: Math.min(Math.max((year - firstYear) * 12 + month - 1, 0), years * 12 - 1),
  })
  const [shownMonth, setShownMonth] = useState(() => {
    const [year, month] = (date ?? today).split('-').map(Number)
    return monthRow(year, month)
  })
  const [shownYear, setShownYear] = useState(() => yearRow(currentYear))
  const [isYearView, setIsYearView] = useState(false)

  return (
    <div className={classes.panel}>
      <div className={cx(classes.views, !isYearView && classes.monthView)}>
        <div className={classes.view} inert={!isYearView}>
          <VirtualRows
            count={years}
            rowHeight={yearHeight}
            overscan={3}
            shown={shownYear}
            renderRow={(index) => (
              <CalendarYear
                year={firstYear + index}
                selected={date}
                today={today}
                onMonthClick={(month) => {
                  setShownMonth(monthRow(firstYear + index, month))
                  setIsYearView(false)
                }}
              />
            )}
          />
        </div>
        <div className={classes.view} inert={isYearView}>
          <VirtualRows
            count={years * 12}
            rowHeight={monthHeight}
            overscan={2}
            shown={shownMonth}
            renderRow={(index) => {
              const year = firstYear + Math.floor(index / 12)
              return (
                <CalendarMonth
                  year={year}
                  month={(index % 12) + 1}
                  selected={date}
                  today={today}
                  indicators={indicators}
                  onDayClick={onChange}
                  onHeaderClick={() => {
                    setShownYear(yearRow(year))
                    setIsYearView(true)
                  }}
                />
              )
            }}
          />
        </div>
      </div>
      <div className={classes.now}>
        {isYearView ? (
          <GlobalButton
            buttonText={t('CurrentYear')}
            variant="ghost"
            onClick={() => setShownYear(yearRow(currentYear))}
          />
        ) : (
          <GlobalButton buttonText={t('Today')} variant="ghost" onClick={() => onChange(today)} />
        )}
      </div>
    </div>
  )
}

const useStyles = tss.withName('DatePickerPanel').create(() => ({
  panel: { position: 'relative', height: '100%', overflow: 'hidden' },
  views: { display: 'flex', width: '200%', height: '100%', transition: 'transform 150ms ease-out' },
  monthView: { transform: 'translateX(-50%)' },
  view: { width: '50%' },
  now: { position: 'absolute', top: 2, right: 0, zIndex: 2 },
}))
