import { IonIcon } from '@ionic/react'
import { caretDown } from 'ionicons/icons'
import type { DateTime } from 'luxon'
import { useRef, useState } from 'react'
import { calendarBounds } from '#/util/dates'
import { dateInWords } from '#/util/inWords'
import { CalendarModal } from './CalendarModal'
import type { DateIndicators } from './DayIndicator'
import './MonthPickerButton.css'

export interface MonthPickerButtonProps {
  selectedDate: DateTime
  /** The label shows its month. */
  visibleDate: DateTime
  onDateSelected: (date: DateTime) => void
  onOpened?: () => void
  onClosed?: () => void
  /** The dots of a month, from its first day to its last. */
  onLoadIndicators?: (start: DateTime, end: DateTime) => Promise<DateIndicators>
}

/** The month above a date strip; a tap opens the calendar. */
export function MonthPickerButton({
  selectedDate,
  visibleDate,
  onDateSelected,
  onOpened,
  onClosed,
  onLoadIndicators,
}: MonthPickerButtonProps) {
  const [isOpen, setIsOpen] = useState(false)
  const [dateIndicators, setDateIndicators] = useState<DateIndicators>({})
  const [isLoading, setIsLoading] = useState(false)
  const newestLoad = useRef(0)

  const load = async (month: DateTime) => {
    if (!onLoadIndicators) return
    const load = ++newestLoad.current
    setIsLoading(true)
    try {
      const indicators = await onLoadIndicators(month.startOf('month'), month.endOf('month'))
      if (load === newestLoad.current) setDateIndicators(indicators)
    } finally {
      if (load === newestLoad.current) setIsLoading(false)
    }
  }

  const open = () => {
    setIsOpen(true)
    void load(selectedDate)
    onOpened?.()
  }
  const close = () => {
    if (!isOpen) return
    setIsOpen(false)
    onClosed?.()
  }

  const { earliest, latest } = calendarBounds()
  return (
    <>
      <button type="button" className="month-picker-button body-1" onClick={open}>
        {dateInWords(visibleDate, 'LLLL yyyy')}
        <IonIcon icon={caretDown} />
      </button>
      <CalendarModal
        isOpen={isOpen}
        onClose={close}
        value={selectedDate}
        onChange={(day) => {
          onDateSelected(day)
          close()
        }}
        dateIndicators={dateIndicators}
        isLoading={isLoading}
        onMonthChange={(month) => void load(month)}
        min={earliest}
        max={latest}
      />
    </>
  )
}
