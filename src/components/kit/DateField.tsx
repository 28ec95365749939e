import { DateTime } from 'luxon'
import { useState } from 'react'
import { dateInWords } from '#/util/inWords'
import { CalendarModal } from './CalendarModal'
import { ItemSelectField } from './ItemSelectField'

interface DateFieldProps {
  label: string
  /** An ISO text; its time of the day stays. */
  value: string
  min?: string | null
  max?: string | null
  onChange: (value: string) => void
  hasError?: boolean
}

const toDay = (iso: string | null | undefined) => (iso ? DateTime.fromISO(iso) : undefined)

/** A labelled row with a day, which a tap lets one change. */
export function DateField({ label, value, min, max, onChange, hasError = false }: DateFieldProps) {
  const [isOpen, setOpen] = useState(false)
  const date = DateTime.fromISO(value)
  const close = () => setOpen(false)
  return (
    <>
      <ItemSelectField
        label={label}
        value={dateInWords(date, 'dd LLL yy')}
        valueColor={hasError ? 'danger' : 'primary'}
        onClick={() => setOpen(true)}
      />
      <CalendarModal
        isOpen={isOpen}
        value={date}
        min={toDay(min)}
        max={toDay(max)}
        onClose={close}
        onChange={({ year, month, day }) => {
          onChange(date.set({ year, month, day }).toISO({ suppressMilliseconds: true })!)
          close()
        }}
      />
    </>
  )
}
