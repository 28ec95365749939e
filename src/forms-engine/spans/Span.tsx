/*
 * Draws two inputs for the bounds of a span and, when the template brings a calculation format,
 * keeps the difference in the same immutable value. A changed bound is written into the map,
 * passed through withCalculation and handed to onChange, so the host holds bounds and calculation
 * together. The component keeps no state: the difference on screen is read back from the value it
 * is given.
 */
import { is, Map as PersistentMap } from 'immutable'
import { useEffect } from 'react'
import { t } from '#/foundation/texts/translator'
import { FieldMessages } from '../fields/FieldMessages'
import type { CalculationFormat, FieldType } from '../FieldMetadata'
import type { FieldProps } from '../FieldProps'
import { TypedInput } from '../inputs/TypedInput'
import { getRequiredTextLabel } from '../requiredLabel'
import { calculateDifference, formatDifference, getUnits } from './spanCalculation'
import './Span.css'

export type SpanValue = PersistentMap<string, unknown>

export const emptySpan: SpanValue = PersistentMap({ value1: null, value2: null })

const bounds = { value1: 'span.from', value2: 'span.to' } as const

/** A template may ask for what can't be worked out. The answer itself must not be lost over it. */
function differenceOf(span: SpanValue, format: CalculationFormat, type: FieldType): number | null {
  try {
    return calculateDifference(span.toObject(), format, type)
  } catch (error) {
    console.error('[gt]: The difference of an answer can not be worked out:', error)
    return null
  }
}

/** A start and an end, and how far apart they are if the template asks for it. */
export function Span({ metadata, value, onChange, invalidMsgs, viewMode }: FieldProps<SpanValue>) {
  // The inputs get this type without its 'span': 'datetimespan' makes two 'datetime' inputs, and a
  // template without a type gets two 'date' inputs.
  const { type = 'datespan', calculation_format: format, is_required, question } = metadata

  const withCalculation = (span: SpanValue): SpanValue => {
    if (!format) return span
    const difference = differenceOf(span, format, type)
    const calculation = PersistentMap({
      type: 'difference',
      value: difference,
      formatted: formatDifference(difference, type, format),
      units: getUnits(type, format.units) ?? null,
    })
    // Replaces the earlier calculation, so clearing a bound turns value and formatted to null
    // instead of leaving an outdated difference.
    return span.set('calculation', calculation)
  }
  useEffect(() => {
    // The value may come without its calculation, so it is worked out on mount. An untouched span
    // raises no change; `is` compares the maps by content.
    if (!is(value, emptySpan)) onChange(withCalculation(value))
    // oxlint-disable-next-line react/exhaustive-deps -- once, for the value that it comes with
  }, [])

  const formatted = value.getIn(['calculation', 'formatted'])
  return (
    <>
      <div className="span-bounds" aria-invalid={invalidMsgs.size > 0}>
        {Object.entries(bounds).map(([bound, label]) => (
          <TypedInput
            key={bound}
            metadata={{
              id: bound,
              type: type.replace('span', ''),
              floatingLabelText: getRequiredTextLabel(is_required && !question, t(label)),
            }}
            value={(value.get(bound) ?? null) as string | number | null}
            onChange={(answer) => onChange(withCalculation(value.set(bound, answer === '' ? null : answer)))}
            hasError={invalidMsgs.size > 0}
            viewMode={viewMode}
          />
        ))}
        {!!formatted && <output className="span-difference">{String(formatted)}</output>}
      </div>
      <FieldMessages messages={invalidMsgs} />
    </>
  )
}
