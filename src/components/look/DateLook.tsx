import { IonList } from '@ionic/react'
import { DateTime } from 'luxon'
import { useState } from 'react'
import { Section } from './Section'
import { DateCard } from '../kit/DateCard'
import { DateField } from '../kit/DateField'
import { DateStrip } from '../kit/DateStrip'
import { DayIndicator, type DateIndicators } from '../kit/DayIndicator'
import { MonthPickerButton } from '../kit/MonthPickerButton'
import { TimeField } from '../kit/TimeField'

const loadIndicators = async (start: DateTime): Promise<DateIndicators> => {
  await new Promise((resolve) => setTimeout(resolve, 600))
  return {
    [start.set({ day: 3 }).toFormat('yyyy-MM-dd')]: [DayIndicator.confirmed, DayIndicator.pending],
    [start.set({ day: 12 }).toFormat('yyyy-MM-dd')]: [DayIndicator.inProgress, DayIndicator.completed],
  }
}

export function DateLook() {
  const [day, setDay] = useState<DateTime>(() => DateTime.now())
  const [visible, setVisible] = useState(day)
  const [ahead, setAhead] = useState('')
  const choose = (date: DateTime) => {
    setDay(date)
    setVisible(date)
  }
  return (
    <Section title="Dates">
      <MonthPickerButton
        selectedDate={day}
        visibleDate={visible}
        onDateSelected={choose}
        onLoadIndicators={loadIndicators}
      />
      <DateStrip
        selectedDate={day}
        onDateSelected={choose}
        onScroll={setVisible}
        onScrollEnd={(date) => setAhead(date.toFormat('yyyy-MM-dd'))}
        renderDateCard={({ date, selectedDate, onDateClicked }) => (
          <DateCard
            weekDay={date.toFormat('ccc')}
            dayOfMonth={date.day}
            isSelected={date.hasSame(selectedDate, 'day')}
            onClick={() => onDateClicked(date)}
          />
        )}
      />
      <p className="caption" data-testid="look-ahead">
        {ahead}
      </p>
      <IonList className="card-list">
        <DateField
          label="Start Date"
          value={day.toISO()!}
          onChange={(iso) => choose(DateTime.fromISO(iso))}
        />
        <TimeField
          noLine
          label="Start Time"
          value={day.toISO()!}
          onChange={(iso) => choose(DateTime.fromISO(iso))}
        />
      </IonList>
    </Section>
  )
}
