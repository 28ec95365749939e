import { SelectInput } from '#/components/classic/inputs/SelectInput'
import { TimeInput } from '#/components/classic/inputs/TimeInput'
import { t } from '#/foundation/texts/translator'
import { parseTimeToMinutes, placeTime } from '#/util/typedTimes'
import { buildBreakOptions } from '../../models/breakOptions'
import { formatMinutesAsTime, type BlockTime } from '../../models/diaryTime'
import { StartDay } from './StartDay'
import { TimeCardError } from './TimeCardError'

export type TimeFieldName = 'start' | 'end' | 'break'

interface TimeFieldsProps {
  time: BlockTime
  schedule: BlockTime
  onChange: (field: TimeFieldName, minutes: number) => void
  breakError?: string
  /** Timed activities say when it began and ended. */
  isFixed?: boolean
  /** Timed breaks stand in the place of minutes. */
  hasTimedBreaks?: boolean
}

export function TimeFields(props: TimeFieldsProps) {
  const { time, schedule, onChange, breakError, isFixed, hasTimedBreaks } = props
  const near = [schedule]
  // An emptied field has its old time again.
  const changeStart = (text: string) =>
    text && onChange('start', placeTime(parseTimeToMinutes(text), near, time).at)
  const changeEnd = (text: string) => text && onChange('end', parseTimeToMinutes(text))
  const options = buildBreakOptions(1)
  return (
    <>
      <div className="time-card-times">
        <TimeInput
          label="Timesheet"
          value={formatMinutesAsTime(time.start)}
          isDisabled={isFixed}
          onChange={changeStart}
        />
        <TimeInput
          label="EndTime"
          value={formatMinutesAsTime(time.end)}
          isDisabled={isFixed}
          onChange={changeEnd}
        />
      </div>
      {!isFixed && <StartDay time={time} near={near} onChange={(start) => onChange('start', start)} />}
      {hasTimedBreaks ? (
        breakError && <TimeCardError text={breakError} />
      ) : (
        <SelectInput
          label="Break"
          items={options}
          selectedItem={
            options.find(({ value }) => value === time.break) ?? {
              value: time.break,
              primary: `${time.break} ${t('Minutes')}`,
            }
          }
          errorMessage={breakError}
          onSelect={({ value }) => onChange('break', Number(value))}
        />
      )}
    </>
  )
}
