import { IonIcon, IonText } from '@ionic/react'
import { chevronForward } from 'ionicons/icons'
import { DateTime } from 'luxon'
import { useState } from 'react'
import { formatTime } from '#/util/dateFormatters'
import { FieldRow } from './FieldRow'
import { TimePickerModal } from './TimePickerModal'

interface TimeFieldProps {
  label: string
  /** An ISO text; its day stays. */
  value: string
  onChange: (value: string) => void
  hasError?: boolean
  noLine?: boolean
  /** At the right, such as the day. */
  note?: string
}

/** A labelled row with a time of the day, which a tap lets one change. */
export function TimeField({ label, value, onChange, hasError = false, noLine, note }: TimeFieldProps) {
  const [isOpen, setOpen] = useState(false)
  const time = DateTime.fromISO(value)
  return (
    <>
      <FieldRow
        label={label}
        noLine={noLine}
        onClick={() => setOpen(true)}
        end={
          <>
            {note}
            <IonIcon icon={chevronForward} color="secondary" className="field-row-chevron" />
          </>
        }
      >
        <IonText color={hasError ? 'danger' : 'primary'} className="body-1">
          {formatTime(time)}
        </IonText>
      </FieldRow>
      <TimePickerModal
        isOpen={isOpen}
        title={label}
        value={time}
        onChange={(chosen) => onChange(chosen.toISO({ suppressMilliseconds: true })!)}
        onClose={() => setOpen(false)}
      />
    </>
  )
}
