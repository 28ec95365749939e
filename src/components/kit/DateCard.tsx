import { memo, type ReactNode } from 'react'
import { classNames } from './classNames'
import './DateCard.css'

export interface DateCardProps {
  weekDay: string
  dayOfMonth: number
  isSelected: boolean
  onClick: () => void
  /** Draws what stands under the day's number. */
  render?: () => ReactNode
}

/** One day of a strip. */
export const DateCard = memo(function DateCard({
  weekDay,
  dayOfMonth,
  isSelected,
  onClick,
  render,
}: DateCardProps) {
  return (
    <button
      type="button"
      className={classNames('date-card', isSelected && 'selected')}
      aria-pressed={isSelected}
      onClick={onClick}
    >
      <span className="body-1 date-card-weekday">{weekDay}</span>
      <span className="headline-4 date-card-day">{dayOfMonth}</span>
      {render?.()}
    </button>
  )
})
