import { DateTime } from 'luxon'
import { formatLocalDateTime } from '#/data/dashboard/localDateTime'
import { DateField } from '#/components/kit/DateField'
import { TimeField } from '#/components/kit/TimeField'
import { t } from '#/foundation/texts/translator'
import { formatShortDate, isoDatePart } from '#/util/dateFormatters'
import { keepEndWithinDay, type PartialTimeRange, type TimeRange } from '#/util/timeRanges'
import { placeMoment, type Surroundings } from '#/util/typedTimes'

interface StartFieldsProps {
  surroundings: Surroundings
  startAt: string
  endAt: string | null
  /** The day can be chosen between these; else where it isn't the timesheet's own, or the time alone doesn't tell it. */
  within?: PartialTimeRange
  hasError: boolean
  /** By the site's clock, as the entries are read. */
  onChange: (startAt: string) => void
}

/** When an entry begins. */
export function StartFields({ surroundings, within, hasError, onChange, ...props }: StartFieldsProps) {
  const startAt = formatLocalDateTime(props.startAt)
  const place = (time: string) => placeMoment(time, surroundings, { startAt, endAt: props.endAt ?? startAt })
  const isOnDay = isoDatePart(startAt) === surroundings.date
  const hasDay = !!within || !isOnDay || !place(startAt.slice(11, 16)).isCertain
  const dayAt = (days: number) => DateTime.fromISO(surroundings.date).plus({ days }).toISO()
  return (
    <>
      {hasDay && (
        <DateField
          label={t('timesheet.assetStartDate')}
          value={startAt}
          min={within?.startAt ?? dayAt(-1)}
          max={within?.endAt ?? dayAt(2)}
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

interface EntryTimesProps extends Omit<StartFieldsProps, 'endAt' | 'onChange'> {
  endAt: string
  onChange: (times: Partial<TimeRange>) => void
}

/** When an entry begins, and when it ends, within a day. */
export function EntryTimes({ onChange, ...props }: EntryTimesProps) {
  const { startAt, endAt, within, hasError } = props
  return (
    <>
      <StartFields
        {...props}
        onChange={(start) => onChange({ startAt: start, endAt: keepEndWithinDay(start, endAt) })}
      />
      <TimeField
        noLine
        label={t('timesheet.assetEndTime')}
        value={endAt}
        hasError={hasError}
        note={within ? undefined : formatShortDate(endAt)}
        onChange={(time) => onChange({ endAt: keepEndWithinDay(startAt, `${isoDatePart(startAt)}T${time}`) })}
      />
    </>
  )
}
