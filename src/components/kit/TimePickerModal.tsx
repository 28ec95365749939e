/*
 * Lets the user put a time together from hour, minute and half-day keys in a modal. TimePicker
 * holds the choice as a draft: each key replaces one part of it, and the caller hears of it only
 * through Done, which calls onChange and then onClose. Cancel calls onClose alone, so the draft is
 * dropped.
 */
import { IonButton, IonModal } from '@ionic/react'
import { DateTime, Info } from 'luxon'
import { useState } from 'react'
import { formatTime, padTwoDigits } from '#/util/dateFormatters'
import { t } from '#/foundation/texts/translator'
import { classNames } from './classNames'
import { useHasOpened } from './useHasOpened'
import './TimePickerModal.css'

interface TimePickerProps {
  title: string
  value: DateTime
  onChange: (time: DateTime) => void
  onClose: () => void
}

/** A time of the day in steps of five minutes, by keys that a glove can hit. */
export function TimePickerModal({ isOpen, ...picker }: TimePickerProps & { isOpen: boolean }) {
  const hasOpened = useHasOpened(isOpen)
  if (!hasOpened) return null
  return (
    <IonModal className="calendar" aria-label={picker.title} isOpen={isOpen} onDidDismiss={picker.onClose}>
      <TimePicker {...picker} />
    </IonModal>
  )
}

/**
 * 12 comes first because it counts as 0 within its half of the day; the minutes reuse the twelve
 * positions as 0, 5 and so on up to 55.
 */
const hours = [12, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11]
const minutes = hours.map((_, step) => step * 5)

/** Starts anew with each opening. */
function TimePicker({ title, value, onChange, onClose }: TimePickerProps) {
  // The value is read only when the picker mounts. A minute off the grid is kept: 09:07 presses no
  // minute key and stays :07 until one is tapped.
  const [time, setTime] = useState(() => value.startOf('minute'))
  // At 15:00 the half is 12 and key 3 is pressed; key 12 then gives 12 + 12 % 12 = 12, noon, and
  // the first half-day key gives 3:00.
  const half = time.hour < 12 ? 0 : 12
  return (
    <div className="time-picker">
      <div className="time-picker-title">{title}</div>
      <div className="time-picker-time" aria-live="polite">
        {formatTime(time)}
      </div>
      <Keys
        label={t('Hours')}
        values={hours}
        chosen={time.hour % 12 || 12}
        onChoose={(hour) => setTime(time.set({ hour: half + (hour % 12) }))}
      />
      <Keys
        label={t('Minutes')}
        values={minutes}
        textOf={(minute) => `:${padTwoDigits(minute)}`}
        chosen={time.minute}
        onChoose={(minute) => setTime(time.set({ minute }))}
      />
      <Keys
        className="halves"
        values={[0, 12]}
        textOf={(start) => Info.meridiems()[start / 12]!}
        chosen={half}
        onChoose={(start) => setTime(time.set({ hour: start + (time.hour % 12) }))}
      />
      <div className="time-picker-buttons">
        <IonButton fill="clear" color="primary" onClick={onClose}>
          {t('Cancel')}
        </IonButton>
        <IonButton
          onClick={() => {
            onChange(time)
            onClose()
          }}
        >
          {t('Done')}
        </IonButton>
      </div>
    </div>
  )
}

interface KeysProps {
  label?: string
  className?: string
  values: readonly number[]
  textOf?: (value: number) => string
  chosen: number
  onChoose: (value: number) => void
}

const Keys = ({ label, className, values, textOf = String, chosen, onChoose }: KeysProps) => (
  <div role="group" aria-label={label} className={classNames('time-picker-grid', className)}>
    {values.map((value) => (
      <button key={value} type="button" aria-pressed={value === chosen} onClick={() => onChoose(value)}>
        {textOf(value)}
      </button>
    ))}
  </div>
)
