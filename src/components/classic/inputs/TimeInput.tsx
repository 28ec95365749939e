import { useRef, useState } from 'react'
import { t } from '#/foundation/texts/translator'
import { InputFrame, type InputFrameOptions } from './InputFrame'
import { inputTextStyles } from './inputTextStyles'
import { maskDuration } from './maskDuration'

export interface TimeInputProps extends InputFrameOptions {
  /** "HH:mm" */
  value?: string | null
  onChange: (time: string) => void
  /** Digits in place of a time of day: for hours worked. */
  isNumberInput?: boolean
  dataTestId?: string
}

export function TimeInput(props: TimeInputProps) {
  const { value, onChange, isNumberInput = false, dataTestId = 'timeInput', ...frame } = props
  const { placeholder, label } = frame
  const field = useRef<HTMLInputElement>(null)
  const [isFocused, setIsFocused] = useState(false)
  // Digits are typed into an empty field; one that is emptied has the time again with which it was entered.
  const [typed, setTyped] = useState('')
  const [entered, setEntered] = useState('')
  const { classes } = inputTextStyles()

  const type = (text: string) => {
    if (!isNumberInput) return onChange(text)
    const time = maskDuration(text)
    setTyped(time)
    onChange(time || entered)
  }

  return (
    <InputFrame
      onClear={() => type('')}
      {...frame}
      placeholder={undefined}
      isFocused={isFocused}
      onFocusChange={(isInside) => isInside && field.current?.focus()}
    >
      <input
        ref={field}
        {...(isNumberInput ? { type: 'text', inputMode: 'tel' } : { type: 'time', step: 300 })}
        placeholder={placeholder}
        aria-label={label && t(label)}
        className={classes.oneLine}
        disabled={frame.isDisabled || frame.isReadOnly}
        data-testid={dataTestId}
        value={(isNumberInput && isFocused ? typed : value) ?? ''}
        onChange={(event) => type(event.target.value)}
        onFocus={() => {
          setTyped('')
          setEntered(value ?? '')
          setIsFocused(true)
        }}
        onBlur={() => setIsFocused(false)}
      />
    </InputFrame>
  )
}
