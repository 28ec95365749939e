import { tss } from '#/foundation/theme'
import { padTwoDigits } from '#/util/dates'
import { Typography } from '../../Typography'
import { CalendarMark } from './CalendarMark'
import { monthNames } from './monthNames'

interface CalendarYearProps {
  year: number
  /** "YYYY-MM-DD" */
  selected: string | undefined
  today: string
  /** 1 to 12 */
  onMonthClick: (month: number) => void
}

/** In pixels. */
export const yearHeight = 202

export function CalendarYear({ year, selected, today, onMonthClick }: CalendarYearProps) {
  const { classes } = useStyles()
  return (
    <>
      <Typography noPadding className={classes.header}>
        {year}
      </Typography>
      <div className={classes.grid}>
        {monthNames.map((name, place) => {
          const month = `${year}-${padTwoDigits(place + 1)}`
          return (
            <button
              key={name}
              type="button"
              className={classes.month}
              aria-label={`${name} ${year}`}
              onClick={() => onMonthClick(place + 1)}
            >
              <CalendarMark
                width={48}
                height={32}
                isNow={today.startsWith(month)}
                isSelected={!!selected?.startsWith(month)}
              >
                {name.slice(0, 3)}
              </CalendarMark>
            </button>
          )
        })}
      </div>
    </>
  )
}

const useStyles = tss.withName('CalendarYear').create(({ theme }) => {
  const { brand } = theme.palette
  return {
    header: {
      position: 'sticky',
      top: 0,
      zIndex: 1,
      display: 'flex',
      alignItems: 'center',
      height: 52,
      padding: '0 2rem',
      background: brand.alabaster,
    },
    grid: { display: 'grid', gridTemplateColumns: 'repeat(4, 1fr)', padding: '0 1rem' },
    month: {
      display: 'flex',
      alignItems: 'center',
      justifyContent: 'center',
      height: 50,
      padding: 0,
      font: 'inherit',
      color: 'inherit',
      background: 'none',
      border: 0,
      cursor: 'pointer',
    },
  }
})
