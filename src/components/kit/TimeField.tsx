import { IonIcon, IonText } from '@ionic/react'
import { chevronForward } from 'ionicons/icons'
import { DateTime } from 'luxon'
import { useState } from 'react'
import { formatIsoTime } from '#/util/dateFormatters'
import { FieldRow } from './FieldRow'
import { TimePickerModal } from './TimePickerModal'

interface TimeFieldProps {
  label: string
  /** An ISO text: the clock is read as it is written there. */
  value: string
  /** Of what was chosen, "HH:mm". The caller knows on which day it lies. */
  onChange: (time: string) => void
  hasError?: boolean
  noLine?: boolean
  /** At the right, such as the day. */
  note?: string
}

/** A labelled row with a time of the day, which a tap lets one change. */
export function TimeField({ label, value, onChange, hasError = false, noLine, note }: TimeFieldProps) {
  const [isOpen, setOpen] = useState(false)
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
          {formatIsoTime(value)}
        </IonText>
      </FieldRow>
      <TimePickerModal
        isOpen={isOpen}
        title={label}
        value={DateTime.fromISO(value.slice(0, 16), { zone: 'utc' })}
        onChange={(chosen) => onChange(chosen.toFormat('HH:mm'))}
        onClose={() => setOpen(false)}
      />
    </>
  )
}
