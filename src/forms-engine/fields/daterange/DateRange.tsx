import { List } from 'immutable'
import { useEffect, useMemo, useRef } from 'react'
import type { FieldProps } from '../../FieldProps'
import { FieldMessages } from '../FieldMessages'
import { DateRangePicker } from './DateRangePicker'
import { isDateRangeValid, weeksForRange, type Week } from './weeks'

/** Days within a span of dates that the form gives. The answer are the span's weeks. */
export function DateRange({
  metadata,
  value,
  onChange,
  data,
  invalidMsgs,
  viewMode,
}: FieldProps<List<Week> | null>) {
  const startDate = textOf(data?.fieldData.start_date) ?? metadata.start_date
  const endDate = textOf(data?.fieldData.end_date) ?? metadata.end_date
  const weeks = useMemo(() => (value?.toJS() ?? []) as unknown as Week[], [value])

  const newest = useRef({ value, weeks, range: '' })
  useEffect(() => {
    newest.current = { ...newest.current, value, weeks }
  }, [value, weeks])
  useEffect(() => {
    // The year is still being typed: 2, 20 and 202 are years, too.
    if ([startDate, endDate].some((date) => date?.startsWith('0'))) return
    const { value: answer, weeks: before, range: rangeBefore } = newest.current
    const range = `${startDate} ${endDate}`
    newest.current.range = range
    // An answer that came with the field stays as it is.
    if (range === rangeBefore || (answer && !rangeBefore)) return
    const isValid = isDateRangeValid(metadata.maxRangeDays, startDate, endDate)
    onChange(List(isValid ? weeksForRange({ startDate, endDate }, before) : []))
  }, [startDate, endDate, metadata.maxRangeDays, onChange])

  return (
    <div aria-invalid={invalidMsgs.size > 0}>
      <DateRangePicker
        weeks={weeks}
        disabled={viewMode === 'readonly'}
        onSelectedDatesChange={(changed) => onChange(List(changed))}
      />
      <FieldMessages messages={invalidMsgs} />
    </div>
  )
}

const textOf = (answer: unknown) => (typeof answer === 'string' && answer ? answer : undefined)
