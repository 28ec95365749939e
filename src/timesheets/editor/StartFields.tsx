import { DateTime } from 'luxon'
import { formatLocalDateTime } from '#/data/dashboard/localDateTime'
import { DateField } from '#/components/kit/DateField'
import { TimeField } from '#/components/kit/TimeField'
import { t } from '#/foundation/texts/translator'
import { formatShortDate, isoDatePart } from '#/util/dateFormatters'
import { placeMoment, type Surroundings } from '#/util/typedTimes'

interface StartFieldsProps {
  surroundings: Surroundings
  startAt: string
  endAt: string | null
  /** Days between which one can choose; without them those around the timesheet's. */
  min?: string | null
  max?: string | null
  /** The day can always be chosen; else where it isn't the timesheet's own, or the time alone doesn't tell it. */
  hasDay?: boolean
  hasError: boolean
  /** By the site's clock, as the entries are read. */
  onChange: (startAt: string) => void
}

/** When an entry begins. */
export function StartFields({ surroundings, min, max, hasError, onChange, ...props }: StartFieldsProps) {
  const startAt = formatLocalDateTime(props.startAt)
  const place = (time: string) => placeMoment(time, surroundings, { startAt, endAt: props.endAt ?? startAt })
  const isOnDay = isoDatePart(startAt) === surroundings.date
  const hasDay = props.hasDay || !isOnDay || !place(startAt.slice(11, 16)).isCertain
  const dayAt = (days: number) => DateTime.fromISO(surroundings.date).plus({ days }).toISO()
  return (
    <>
      {hasDay && (
        <DateField
          label={t('timesheet.assetStartDate')}
          value={startAt}
          min={min ?? dayAt(-1)}
          max={max ?? dayAt(2)}
          hasError={hasError}
          onChange={(day) => onChange(formatLocalDateTime(day))}
        />
      )}
      <TimeField
        label={t('timesheet.assetStartTime')}
        value={startAt}
        hasError={hasError}
        note={hasDay ? undefined : formatShortDate(startAt)}
        onChange={(time) => onChange(formatLocalDateTime(place(time).at.toISO()!))}
      />
    </>
  )
}
