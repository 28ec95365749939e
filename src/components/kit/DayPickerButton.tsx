/*
 * Shows a date on a button and lets the user pick another one in a calendar modal. The button owns
 * only whether the calendar is open; the date belongs to the caller and changes through
 * `onDateChange`. The calendar mounts once `useTurn` says so, asks for the allocations of one
 * month, turns the answer into dots and fetches again at each opening.
 */
import { IonButton, IonIcon } from '@ionic/react'
import { caretDown } from 'ionicons/icons'
import { DateTime } from 'luxon'
import { useEffect, useState, type ComponentProps } from 'react'
import { calendarBounds } from '#/util/dates'
import { dateInWords } from '#/util/inWords'
import { getWorkerCalendarByDateRange } from '#/data/dashboard/documents'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import { useOffline, useTurn } from '#/foundation/hooks'
import { CalendarModal } from './CalendarModal'
import { DayIndicator, type DateIndicators } from './DayIndicator'
import './DayPickerButton.css'

export interface DayPickerButtonProps extends Omit<ComponentProps<typeof IonButton>, 'onClick'> {
  date: DateTime
  onDateChange: (date: DateTime) => void
}

/**
 * First and last day of the month as ISO dates: any day of February 2024 gives "2024-02-01" and
 * "2024-02-29", so all days of a month make the same query variables. The `!` relies on a valid
 * `DateTime`; Luxon gives null for an invalid one.
 */
const monthRange = (month: DateTime) => ({
  startDate: month.startOf('month').toISODate()!,
  endDate: month.endOf('month').toISODate()!,
})

/** The shown day; a tap opens a calendar with a dot on every day on which the worker has an allocation. */
export function DayPickerButton({ date, onDateChange, color, ...button }: DayPickerButtonProps) {
  const [isOpen, setIsOpen] = useState(false)
  // Holds back the calendar and its query. A tap before that is not lost: `isOpen` is kept here,
  // and the calendar then mounts already open.
  const isReady = useTurn()
  return (
    <>
      <IonButton fill="clear" {...button} className="day-picker-button" onClick={() => setIsOpen(true)}>
        <div>
          <div className="headline-4 day-picker-date">
            {dateInWords(date, 'ccc d LLL')}
            <IonIcon icon={caretDown} color={color} />
          </div>
          <div className="caption">{[relativeDay(date), otherYear(date)].filter(Boolean).join(' · ')}</div>
        </div>
      </IonButton>
      {isReady && (
        <AllocationCalendar
          isOpen={isOpen}
          onClose={() => setIsOpen(false)}
          date={date}
          onDateChange={onDateChange}
        />
      )}
    </>
  )
}

interface AllocationCalendarProps extends Pick<DayPickerButtonProps, 'date' | 'onDateChange'> {
  isOpen: boolean
  onClose: () => void
}

function AllocationCalendar({ isOpen, onClose, date, onDateChange }: AllocationCalendarProps) {
  const { offline } = useOffline()
  /** The month that the open calendar was moved to. */
  const [month, setMonth] = useState<DateTime>()
  // Until the calendar is moved, the query follows the month of `date`; afterwards it follows the
  // month that is looked at.
  const { data, loading, refetch } = useCachedQuery(getWorkerCalendarByDateRange, monthRange(month ?? date))
  // Being offline, a missing answer and a null list all end in an empty array, so the mapping
  // below needs no checks.
  const allocated = (!offline && data?.workerCalendar?.trackingAllocations) || []
  const dateIndicators: DateIndicators = Object.fromEntries(
    allocated.map((day) => [day, [DayIndicator.inProgress]]),
  )
  useEffect(() => {
    // Without an answer there are no dots; the calendar works all the same.
    if (isOpen) refetch().catch(() => undefined)
  }, [isOpen, refetch])

  // Forgetting the month lets the next opening start at the month of `date` again, not at the one
  // last looked at.
  const close = () => {
    onClose()
    setMonth(undefined)
  }
  const { earliest, latest } = calendarBounds()
  return (
    <CalendarModal
      isOpen={isOpen}
      onClose={close}
      value={date}
      onChange={(day) => {
        onDateChange(day)
        close()
      }}
      dateIndicators={dateIndicators}
      isLoading={loading}
      onMonthChange={setMonth}
      min={earliest}
      max={latest}
    />
  )
}

/**
 * False in the current year, else a text such as "2023"; the caption filters the false out.
 */
const otherYear = (date: DateTime) => !date.hasSame(DateTime.now(), 'year') && date.toFormat('yyyy')

/** "Today" and the days beside it. */
function relativeDay(date: DateTime): string {
  // One reading of the clock serves all three comparisons. Luxon would also word farther days, as
  // in "in 3 days"; these give an empty text, which the caption drops.
  const today = DateTime.now()
  if (![-1, 0, 1].some((days) => date.hasSame(today.plus({ days }), 'day'))) return ''
  const word = date.toRelativeCalendar({ unit: 'days' })!
  // Luxon's word starts in lower case: "tomorrow" becomes "Tomorrow".
  return word.charAt(0).toUpperCase() + word.slice(1)
}
