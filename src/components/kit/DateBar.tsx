import { IonButton } from '@ionic/react'
import type { DateTime } from 'luxon'
import { useState, type ReactNode } from 'react'
import { t } from '#/foundation/texts/translator'
import { DateCard } from './DateCard'
import { DateStrip } from './DateStrip'
import { MonthPickerButton, type MonthPickerButtonProps } from './MonthPickerButton'
import './DateBar.css'

export interface DateBarProps extends Pick<
  MonthPickerButtonProps,
  'onOpened' | 'onClosed' | 'onLoadIndicators'
> {
  /** The same object until another day is chosen. */
  date: DateTime
  onDateSelected: (date: DateTime, from: 'strip' | 'calendar') => void
  onTodayClicked: () => void
  /** The day that the strip's scrolling leads to. */
  onScrollEnd?: (date: DateTime) => void
  /** Draws what stands under a day's number. */
  renderDay?: (date: DateTime, isSelected: boolean) => ReactNode
}

/** Chooses a day: from a strip, from the calendar of a month, or today. */
export function DateBar({
  date: selected,
  onDateSelected,
  onTodayClicked,
  onScrollEnd,
  renderDay,
  ...calendar
}: DateBarProps) {
  const [visible, setVisible] = useState(selected)
  const [shown, setShown] = useState(selected)
  const [stripKey, setStripKey] = useState(0)
  if (shown !== selected) {
    setShown(selected)
    setVisible(selected)
  }
  return (
    <div className="date-bar">
      <div className="date-bar-top">
        <MonthPickerButton
          {...calendar}
          selectedDate={selected}
          visibleDate={visible}
          onDateSelected={(date) => {
            onDateSelected(date, 'calendar')
            // The strip begins anew there: gliding over months would take long.
            setStripKey((key) => key + 1)
          }}
        />
        <IonButton fill="clear" onClick={onTodayClicked}>
          {t('dailyLog.today')}
        </IonButton>
      </div>
      <DateStrip
        key={stripKey}
        selectedDate={selected}
        onDateSelected={(date) => onDateSelected(date, 'strip')}
        onScroll={(date) => !date.hasSame(visible, 'month') && setVisible(date)}
        onScrollEnd={onScrollEnd}
        renderDateCard={({ date, selectedDate, onDateClicked }) => {
          const isSelected = date.toISODate() === selectedDate.toISODate()
          return (
            <DateCard
              weekDay={date.toFormat('ccc')}
              dayOfMonth={date.day}
              isSelected={isSelected}
              onClick={() => onDateClicked(date)}
              render={renderDay && (() => renderDay(date, isSelected))}
            />
          )
        }}
      />
    </div>
  )
}
