import type { ReactNode } from 'react'
import { tss } from '#/foundation/theme'

interface CalendarMarkProps {
  /** In pixels. */
  width: number
  height: number
  /** Today, or the current month. */
  isNow: boolean
  isSelected: boolean
  children: ReactNode
}

/** The number of a day or the name of a month: on blue when it is chosen, in a ring when it is the current one. */
export function CalendarMark({ width, height, isNow, isSelected, children }: CalendarMarkProps) {
  const { classes, cx } = useStyles()
  return (
    <span
      className={cx(
        classes.mark,
        isSelected && classes.selected,
        isNow && (isSelected ? classes.selectedNow : classes.now),
      )}
      style={{ width, height }}
    >
      {children}
    </span>
  )
}

const useStyles = tss.withName('CalendarMark').create(({ theme }) => {
  const { brand } = theme.palette
  return {
    mark: {
      display: 'flex',
      alignItems: 'center',
      justifyContent: 'center',
      boxSizing: 'border-box',
      fontSize: `${theme.typography.medium.fontSize}rem`,
      borderRadius: 20,
    },
    selected: { color: brand.white, background: brand.azureRadiance.main },
    now: { border: '1px solid black' },
    selectedNow: {
      boxSizing: 'content-box',
      margin: -2,
      padding: 1,
      border: '1px solid black',
      boxShadow: `inset 0 0 0 3px ${brand.alabaster}`,
    },
  }
})
