import { useEffect } from 'react'
import { t } from '#/foundation/texts/translator'
import type { FieldMetadata } from '../FieldMetadata'
import type { FieldProps } from '../FieldProps'
import { Dropdown } from '../inputs/Dropdown'
import { TypedInput } from '../inputs/TypedInput'
import { Span, type SpanValue } from './Span'
import { withTotal } from './shiftTotal'
import './Span.css'

const spanMetadata: FieldMetadata = { id: 24, type: 'datetimespan', parent_type: 'span', is_required: true }
const breaks = [0, 15, 30, 45, 60]

/** 7 h 45 mins */
export function formatTotal(total: number): string {
  const minutes = Math.round(total)
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60]
  return [hours > 0 && `${hours} h`, (rest > 0 || hours === 0) && t('timesheet.breakTime', rest)]
    .filter(Boolean)
    .join(' ')
}

/** A start, an end and a break; the minutes worked follow from them. */
export function Shift({ value, onChange, ...field }: FieldProps<SpanValue>) {
  const { viewMode } = field
  const change = (changed: SpanValue) => onChange(withTotal(changed))
  useEffect(() => {
    change(value)
    // oxlint-disable-next-line react/exhaustive-deps -- once: the total is not stored
  }, [])
  return (
    <>
      <Span {...field} metadata={spanMetadata} value={value} onChange={change} />
      <div className="span-bounds">
        <Dropdown
          metadata={{
            id: 1,
            type: 'dropdown',
            floatingLabelText: t('common.BreakTime'),
            choices: breaks.map((minutes) => ({
              value: String(minutes),
              label: `${minutes} ${t('minutes')}`,
            })),
          }}
          value={String(value.get('break_time') || 0)}
          onChange={(minutes) => change(value.set('break_time', Number(minutes)))}
          viewMode={viewMode}
        />
        <TypedInput
          metadata={{ id: 1, type: 'text', floatingLabelText: t('TotalTime') }}
          value={formatTotal(Number(value.get('total_time') || 0))}
          onChange={() => undefined}
          viewMode="readonly"
        />
      </div>
    </>
  )
}
