import { DateTime, Info } from 'luxon'
import { useId, useState, type ReactNode } from 'react'
import { Icon } from '#/components/classic/Icon'
import { classNames } from '#/components/kit/classNames'
import { t } from '#/foundation/texts/translator'
import { Collapse } from '#/foundation/theme/olderKit'
import { weekdays, type Weekday } from '#/util/weekdays'
import { dateInWords } from '#/util/inWords'
import './DateRangePicker.css'
import {
  getRepeatedDays,
  hasAtLeastOneDayUnSelected,
  setRepeatDay,
  toggleAll,
  toggleDay,
  toggleWeek,
  type Week,
  type Weeks,
} from './weeks'

interface DateRangePickerProps {
  weeks: Weeks
  onSelectedDatesChange: (weeks: Week[]) => void
  disabled?: boolean
}

/** Picks days of a range: one weekday of every week, whole weeks, or day by day. Who only reads sees every day. */
export function DateRangePicker({ weeks, onSelectedDatesChange, disabled = false }: DateRangePickerProps) {
  const [showDetails, setShowDetails] = useState(false)
  const gridId = useId()
  return (
    <div className="date-range">
      <div className="date-range-caption">{t('dateRangePicker.repeatWeek')}</div>
      <RepeatWeekRow
        weeks={weeks}
        disabled={disabled}
        onDaySelect={(dayName, checked) => onSelectedDatesChange(setRepeatDay({ dayName, checked, weeks }))}
        onAllClick={() => onSelectedDatesChange(toggleAll(weeks))}
      />
      {!disabled && (
        <button
          type="button"
          className="date-range-details"
          aria-expanded={showDetails}
          aria-controls={gridId}
          onClick={() => setShowDetails(!showDetails)}
        >
          {t(showDetails ? 'dateRangePicker.hideDetails' : 'dateRangePicker.showDetails')}
          <Icon name="arrowdown" className={classNames('date-range-arrow', showDetails && 'is-turned')} />
        </button>
      )}
      <Collapse in={showDetails || disabled} id={gridId}>
        <div className="date-range-grid">
          <WeekDayGrid
            weeks={weeks}
            disabled={disabled}
            onDayClick={(id, week) => onSelectedDatesChange(toggleDay(weeks, week, id))}
            onWeekClick={(week) => onSelectedDatesChange(toggleWeek(weeks, week))}
          />
        </div>
      </Collapse>
    </div>
  )
}

interface RepeatWeekRowProps {
  weeks: Weeks
  disabled: boolean
  onDaySelect: (weekday: Weekday, checked: boolean) => void
  onAllClick: () => void
}

function RepeatWeekRow({ weeks, disabled, onDaySelect, onAllClick }: RepeatWeekRowProps) {
  const repeated = getRepeatedDays(weeks)
  const [short, long] = [Info.weekdays('short'), Info.weekdays('long')]
  return (
    <>
      <Toggle wide isOn={isFull(weeks)} disabled={disabled || weeks.length === 0} onClick={onAllClick}>
        {t('All')}
      </Toggle>
      <div className="date-range-week">
        {weekdays.map((weekday, place) => (
          <Toggle
            key={weekday}
            label={long[place]}
            isOn={repeated[weekday] === true}
            disabled={disabled || repeated[weekday] === null}
            onClick={() => onDaySelect(weekday, !repeated[weekday])}
          >
            {short[place]}
          </Toggle>
        ))}
      </div>
    </>
  )
}

interface WeekDayGridProps {
  weeks: Weeks
  disabled: boolean
  onDayClick: (id: Weekday, week: number) => void
  onWeekClick: (week: number) => void
}

const WeekDayGrid = ({ weeks, disabled, onDayClick, onWeekClick }: WeekDayGridProps) =>
  weeks.map((week, index) => (
    <div key={week[0]!.date}>
      <Toggle wide isOn={isFull([week])} disabled={disabled} onClick={() => onWeekClick(index)}>
        {week
          .filter((day) => !day.disabled)
          .filter((_, place, { length }) => place === 0 || place === length - 1)
          .map(({ date }) => dateInWords(DateTime.fromISO(date), 'd LLL'))
          .join(' – ')}
      </Toggle>
      <div className="date-range-week">
        {week.map((day) => (
          <Toggle
            key={day.id}
            label={DateTime.fromISO(day.date).toLocaleString(DateTime.DATE_HUGE)}
            isOn={day.checked}
            disabled={disabled || day.disabled}
            onClick={() => onDayClick(day.id, index)}
          >
            {DateTime.fromISO(day.date).day}
          </Toggle>
        ))}
      </div>
    </div>
  ))

const isFull = (weeks: Weeks) => weeks.length > 0 && !hasAtLeastOneDayUnSelected(weeks)

interface ToggleProps {
  isOn: boolean
  disabled: boolean
  onClick: () => void
  wide?: boolean
  /** Read out in place of a short text. */
  label?: string
  children: ReactNode
}

const Toggle = ({ isOn, disabled, onClick, wide, label, children }: ToggleProps) => (
  <button
    type="button"
    className={classNames('date-range-toggle', wide && 'is-wide')}
    aria-pressed={isOn}
    aria-label={label}
    disabled={disabled}
    onClick={onClick}
  >
    {wide && <Icon name={isOn ? 'selectedCircle' : 'selectCircle'} />}
    {children}
  </button>
)
