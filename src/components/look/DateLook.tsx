/*
 * Shows the date controls around one shared day, so a choice in the bar, in a field or in the
 * calendar modal moves the others too. The bar also gets its indicators from an async loader.
 * Where its scrolling ends is kept apart from the chosen day and printed below it.
 */
import { IonButton, IonList } from '@ionic/react'
import { DateTime } from 'luxon'
import { useState } from 'react'
import { Section } from './Section'
import { CalendarModal } from '../kit/CalendarModal'
import { DateBar } from '../kit/DateBar'
import { DateField } from '../kit/DateField'
import { DayIndicator, type DateIndicators } from '../kit/DayIndicator'
import { TimeField } from '../kit/TimeField'
import { wait } from '#/util/wait'

/**
 * The keys are ISO dates in the month of the given start: for a start in May 2026 they are
 * 2026-05-03 and 2026-05-12.
 */
const loadIndicators = async (start: DateTime): Promise<DateIndicators> => {
  await wait(600)
  return {
    [start.set({ day: 3 }).toFormat('yyyy-MM-dd')]: [DayIndicator.confirmed, DayIndicator.pending],
    [start.set({ day: 12 }).toFormat('yyyy-MM-dd')]: [DayIndicator.inProgress, DayIndicator.completed],
  }
}

export function DateLook() {
  // The time field's change is joined to the current date, so 2026-05-04 and 07:30 are parsed as
  // 2026-05-04T07:30. The day must stay valid, because luxon's toISO returns null for an invalid
  // one.
  const [day, setDay] = useState<DateTime>(() => DateTime.now())
  const [ahead, setAhead] = useState('')
  const [isOpen, setOpen] = useState(false)
  return (
    <Section title="Dates">
      <DateBar
        date={day}
        onDateSelected={setDay}
        onTodayClicked={() => setDay(DateTime.now())}
        onLoadIndicators={loadIndicators}
        onScrollEnd={(date) => setAhead(date.toFormat('yyyy-MM-dd'))}
      />
      <p className="caption" data-testid="look-ahead">
        {ahead}
      </p>
      <IonList className="card-list">
        <DateField
          label="Start Date"
          value={day.toISO()!}
          onChange={(iso) => setDay(DateTime.fromISO(iso))}
        />
        <TimeField
          noLine
          label="Start Time"
          value={day.toISO()!}
          onChange={(time) => setDay(DateTime.fromISO(`${day.toISODate()}T${time}`))}
        />
      </IonList>
      <IonButton onClick={() => setOpen(true)}>Only days with work</IonButton>
      <CalendarModal
        isOpen={isOpen}
        onClose={() => setOpen(false)}
        value={day}
        onChange={setDay}
        dateIndicators={{ [day.toISODate()!]: [DayIndicator.confirmed] }}
        disableEmptyDays
      />
    </Section>
  )
}
