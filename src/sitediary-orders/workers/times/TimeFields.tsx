import { SelectInput } from '#/components/classic/inputs/SelectInput'
import { t } from '#/foundation/texts/translator'
import { buildBreakOptions } from '../../models/breakOptions'
import type { BlockTime } from '../../models/diaryTime'
import { SpanInputs } from './SpanInputs'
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
  const options = buildBreakOptions(1)
  return (
    <>
      <SpanInputs label="Timesheet" time={time} near={[schedule]} isFixed={isFixed} onChange={onChange} />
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
