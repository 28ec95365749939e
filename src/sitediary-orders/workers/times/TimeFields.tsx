import { SelectInput } from '#/components/classic/inputs/SelectInput'
import { TimeInput } from '#/components/classic/inputs/TimeInput'
import { t } from '#/foundation/texts/translator'
import { buildBreakOptions } from '../../models/breakOptions'
import { formatMinutesAsTime, parseTimeToMinutes, type BlockTime } from '../../models/diaryTime'
import { TimeCardError } from './TimeCardError'

export type TimeFieldName = 'start' | 'end' | 'break'

interface TimeFieldsProps {
  time: BlockTime
  onChange: (field: TimeFieldName, minutes: number) => void
  breakError?: string
  /** Timed activities say when it began and ended. */
  isFixed?: boolean
  /** Timed breaks stand in the place of minutes. */
  hasTimedBreaks?: boolean
}

export function TimeFields(props: TimeFieldsProps) {
  const { time, onChange, breakError, isFixed, hasTimedBreaks } = props
  // An emptied field has its old time again.
  const change = (field: TimeFieldName) => (text: string) => text && onChange(field, parseTimeToMinutes(text))
  const options = buildBreakOptions(1)
  return (
    <>
      <div className="time-card-times">
        <TimeInput
          label="Timesheet"
          value={formatMinutesAsTime(time.start)}
          isDisabled={isFixed}
          onChange={change('start')}
        />
        <TimeInput
          label="EndTime"
          value={formatMinutesAsTime(time.end)}
          isDisabled={isFixed}
          onChange={change('end')}
        />
      </div>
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
