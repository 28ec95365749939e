import { SelectInput } from '#/components/classic/inputs/SelectInput'
import { TimeInput } from '#/components/classic/inputs/TimeInput'
import { formatDayAndMonth } from '#/util/dateFormatters'
import {
  dayOfMinutes,
  MINUTES_PER_DAY,
  parseTimeToMinutes,
  placeTime,
  timeOfMinutes,
  type ClockSpan,
} from '#/util/typedTimes'
import { formatMinutesAsTime } from '../../models/diaryTime'
import { SiteDiaryStore } from '../../models/SiteDiaryStore'

interface SpanInputsProps {
  /** Of the start. */
  label: string
  time: ClockSpan
  /** What was planned, and what else was done: they say on which day a time after midnight lies. */
  near: readonly ClockSpan[]
  isFixed?: boolean
  onChange: (field: keyof ClockSpan, minutes: number) => void
}

/** From when to when somebody worked. An emptied field has its old time again. */
export function SpanInputs({ label, time, near, isFixed, onChange }: SpanInputsProps) {
  const changeStart = (text: string) =>
    text && onChange('start', placeTime(parseTimeToMinutes(text), near, time).at)
  const changeEnd = (text: string) => text && onChange('end', parseTimeToMinutes(text))
  const inputs = [
    { label, minutes: time.start, onChange: changeStart },
    { label: 'EndTime', minutes: time.end, onChange: changeEnd },
  ]
  return (
    <>
      <div className="time-card-times">
        {inputs.map(({ minutes, ...input }) => (
          <TimeInput key={input.label} {...input} value={formatMinutesAsTime(minutes)} isDisabled={isFixed} />
        ))}
      </div>
      {!isFixed && <StartDay {...{ time, near }} onChange={(start) => onChange('start', start)} />}
    </>
  )
}

type StartDayProps = Pick<SpanInputsProps, 'time' | 'near'> & { onChange: (start: number) => void }

/** On which day work began, where that isn't the diary's own, or the time alone doesn't tell it. */
function StartDay({ time, near, onChange }: StartDayProps) {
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
