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
  fadeOutMilliseconds?: number
  className?: string
}

/** One day of a strip. */
export const DateCard = memo(function DateCard({
  weekDay,
  dayOfMonth,
  isSelected,
  onClick,
  render,
  fadeOutMilliseconds = 300,
  className,
}: DateCardProps) {
  return (
    <button
      type="button"
      className={classNames('date-card', isSelected && 'selected', className)}
      style={{ transitionDuration: `${fadeOutMilliseconds}ms` }}
      aria-pressed={isSelected}
      onClick={onClick}
    >
      <span className="body-1 date-card-weekday">{weekDay}</span>
      <span className="headline-4 date-card-day">{dayOfMonth}</span>
      {render?.()}
    </button>
  )
})
