import { monthGrid, type GridDay } from '#/components/monthGrid'
import { tss } from '#/foundation/theme'
import { padTwoDigits } from '#/util/dates'
import { Icon } from '../../Icon'
import { Typography } from '../../Typography'
import { CalendarMark } from './CalendarMark'
import { monthNames } from './monthNames'

/** The colours of the dots under each day, by "YYYY-MM-DD". */
export type DayDots = Readonly<Record<string, readonly string[]>>

export interface CalendarMonthProps {
  year: number
  /** 1 to 12 */
  month: number
  /** "YYYY-MM-DD", as all days here. */
  selected: string | undefined
  today: string
  indicators?: DayDots
  onDayClick: (day: string) => void
  onHeaderClick: () => void
}

/** In pixels. */
export const monthHeight = 355

export function CalendarMonth(props: CalendarMonthProps) {
  const { year, month, selected, today, indicators = {}, onDayClick, onHeaderClick } = props
  const { classes, cx } = useStyles()
  return (
    <>
      <button type="button" className={classes.header} onClick={onHeaderClick}>
        <Icon name="goBack" size="medium" color="primary" />
        <Typography noPadding>{`${monthNames[month - 1]} ${year}`}</Typography>
      </button>
      <div className={classes.grid}>
        {['M', 'T', 'W', 'T', 'F', 'S', 'S'].map((weekday, place) => (
          <Typography key={place} size="medium" noPadding className={classes.weekday}>
            {weekday}
          </Typography>
        ))}
        {monthGrid(year, padTwoDigits(month)).map((cell) => {
          const day = dayOf(cell, year, month)
          const isSelected = !cell.isOtherMonth && day === selected
          return (
            <button
              key={day}
              type="button"
              className={cx(classes.day, cell.isOtherMonth && classes.otherMonth)}
              aria-label={`${cell.date} ${monthNames[Number(cell.month) - 1]} ${day.slice(0, 4)}`}
              aria-pressed={isSelected}
              onClick={() => onDayClick(day)}
            >
              <CalendarMark
                width={36}
                height={36}
                isNow={!cell.isOtherMonth && day === today}
                isSelected={isSelected}
              >
                {cell.date}
              </CalendarMark>
              <span className={classes.dots}>
                {indicators[day]?.slice(0, 3).map((background, place) => (
                  <span key={place} className={classes.dot} style={{ background }} />
                ))}
              </span>
            </button>
          )
        })}
      </div>
    </>
  )
}

/** The days around a month may belong to the year before or after. */
function dayOf({ date, month, isOtherMonth }: GridDay, year: number, shownMonth: number): string {
  const isYearBefore = isOtherMonth && shownMonth === 1 && month === '12'
  const isYearAfter = isOtherMonth && shownMonth === 12 && month === '01'
  return `${year - Number(isYearBefore) + Number(isYearAfter)}-${month}-${padTwoDigits(date)}`
}

const useStyles = tss.withName('CalendarMonth').create(({ theme }) => {
  const { brand } = theme.palette
  const plain = {
    padding: 0,
    font: 'inherit',
    color: 'inherit',
    background: 'none',
    border: 0,
    cursor: 'pointer',
  }
  return {
    header: {
      ...plain,
      position: 'sticky',
      top: 0,
      zIndex: 1,
      display: 'flex',
      gap: '1rem',
      alignItems: 'center',
      width: '100%',
      height: 52,
      padding: '0 2rem',
      background: brand.alabaster,
    },
    grid: { display: 'grid', gridTemplateColumns: 'repeat(7, 1fr)', padding: '0 1rem' },
    weekday: { textAlign: 'center' },
    day: {
      ...plain,
      position: 'relative',
      display: 'flex',
      justifyContent: 'center',
      height: 46,
      WebkitTapHighlightColor: 'transparent',
    },
    otherMonth: { color: brand.silver },
    dots: {
      position: 'absolute',
      bottom: 8,
      display: 'flex',
      justifyContent: 'space-evenly',
      width: 16,
    },
    dot: { width: 4, height: 4, borderRadius: '50%' },
  }
})
