/*
 * Draws a number field whose value the owner keeps; changes go out as text through `onChange`. A
 * tap into the frame puts the focus into the field, and the field's own focus and blur events then
 * decide whether the frame looks focused. The optional step buttons count from the current value
 * and report their result the same way.
 */
import { useRef, useState } from 'react'
import { t } from '#/foundation/texts/translator'
import { tss } from '#/foundation/theme'
import { IconButton } from '../IconButton'
import { InputFrame, type InputFrameOptions } from './InputFrame'
import { inputTextStyles } from './inputTextStyles'

export interface NumberInputProps extends InputFrameOptions {
  value?: string | number | null
  /** Told of every change, as text. */
  onChange: (text: string) => void
  /**
   * The limits bind the step buttons; typed text is passed on as it is, even outside them.
   */
  minValue?: number
  maxValue?: number
  /** Buttons that take one away and add one. */
  showToggle?: boolean
}

/** For numbers alone: a phone number or a postcode is a text with an `inputMode`. */
export function NumberInput(props: NumberInputProps) {
  const { value, onChange, minValue, maxValue, showToggle = false, ...frame } = props
  const { placeholder, label, isDisabled, isReadOnly } = frame
  const field = useRef<HTMLInputElement>(null)
  const [isFocused, setIsFocused] = useState(false)
  const { classes: text } = inputTextStyles()
  const { classes, cx } = useStyles()
  // Empty and null count as 0 for the steps, though the field stays blank. Text that is no number
  // gives NaN and shows as blank, too.
  const number = Number(value || 0)
  const isFixed = isDisabled || isReadOnly

  const [least, most] = [minValue ?? -Infinity, maxValue ?? Infinity]
  const stepButton = (by: 1 | -1) => {
    // The comparisons are negated because they are false for NaN: both buttons are then disabled.
    const isUseless = isFixed || (by < 0 ? !(number > least) : !(number < most))
    return (
      <IconButton
        name={by < 0 ? 'remove' : 'add'}
        label={by < 0 ? '-1' : '+1'}
        color={isUseless ? 'disabled' : 'selected'}
        isDisabled={isUseless}
        className={classes.step}
        onClick={(event) => {
          // On a first tap the frame's click handler would otherwise put the focus into the field.
          event.stopPropagation()
          // From an empty value with a `minValue` of 5, adding one gives 1, which is raised to 5.
          // From 12 with a `maxValue` of 10, taking one away gives 11, which is lowered to 10.
          const next = Math.min(Math.max(number + by, least), most)
          // 1.1 less 1 is 0.1, whatever the processor says.
          onChange(String(Number(next.toFixed(9))))
        }}
      />
    )
  }

  // The order of the props matters: an `onClear` from the owner replaces the default, while the
  // placeholder is withheld from the frame and given to the input.
  return (
    <InputFrame
      onClear={showToggle ? undefined : () => onChange('')}
      {...frame}
      placeholder={undefined}
      isFocused={isFocused}
      onFocusChange={(isInside) => isInside && field.current?.focus()}
    >
      <div className={classes.row}>
        {showToggle && stepButton(-1)}
        <input
          ref={field}
          type="number"
          pattern="[0-9]*"
          inputMode="decimal"
          step="any"
          min={minValue}
          max={maxValue}
          placeholder={placeholder}
          aria-label={label && t(label)}
          className={cx(text.oneLine, showToggle && classes.centred)}
          disabled={isFixed}
          value={value == null || Number.isNaN(number) ? '' : value}
          onChange={(event) => onChange(event.target.value)}
          onFocus={() => setIsFocused(true)}
          onBlur={() => setIsFocused(false)}
        />
        {showToggle && stepButton(1)}
      </div>
    </InputFrame>
  )
}

const useStyles = tss.withName('NumberInput').create(() => ({
  row: { display: 'flex', alignItems: 'center' },
  step: { minWidth: '5.5rem', minHeight: '5.5rem' },
  centred: { textAlign: 'center' },
}))
