import { SelectInput } from '#/components/classic/inputs/SelectInput'
import { formatDayAndMonth } from '#/util/dateFormatters'
import { dayOfMinutes, MINUTES_PER_DAY, placeTime, timeOfMinutes, type ClockSpan } from '#/util/typedTimes'
import { SiteDiaryStore } from '../../models/SiteDiaryStore'

interface StartDayProps {
  time: ClockSpan
  /** What was planned, and what else was done. */
  near: readonly ClockSpan[]
  onChange: (start: number) => void
}

/** On which day work began, where that isn't the diary's own, or the time alone doesn't tell it. */
export function StartDay({ time, near, onChange }: StartDayProps) {
  const { date } = SiteDiaryStore.siteDiarySummary
  const { start } = time
  const day = dayOfMinutes(start)
  if (!date || (day === 0 && placeTime(start, near, time).isCertain)) return null
  const items = [-1, 0, 1].map((value) => ({
    value,
    primary: formatDayAndMonth(date.plus({ days: value })),
  }))
  return (
    <SelectInput
      label="Date"
      items={items}
      selectedItem={items.find(({ value }) => value === day)}
      onSelect={({ value }) => onChange(timeOfMinutes(start) + Number(value) * MINUTES_PER_DAY)}
    />
  )
}
