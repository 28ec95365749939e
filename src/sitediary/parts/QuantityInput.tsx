import { IonInput, IonList } from '@ionic/react'
import { useState } from 'react'
import { selectOnEntry } from '#/components/kit/selectOnEntry'
import { LabelledRow } from '#/components/kit/LabelledRow'
import { SegmentedControl } from '#/components/kit/SegmentedControl'
import { t } from '#/foundation/texts/translator'
import type { ToPercent } from './percent'

export type QuantityMode = 'unit' | 'percentage'

interface QuantityInputProps {
  mode: QuantityMode
  onModeChange: (mode: QuantityMode) => void
  /** Such as "m³". */
  unit: string
  /** Without one only amounts can be entered. */
  budget: number
  /** How the amount is rounded where it shows as a part of the budget. */
  toPercent: ToPercent
  value: number | null
  /** Nothing for an empty input. `typed` may be a percentage that gives no whole amount. */
  onChange: (amount: number | null, typed: number) => void
  placeholder?: string
}

/** An amount, to be typed as it is or as a part of its budget, which gives whole units. */
export function QuantityInput(props: QuantityInputProps) {
  const { mode, onModeChange, unit, budget, toPercent, value, onChange, placeholder } = props
  const isPercent = mode === 'percentage' && budget > 0
  // A number that is still being typed does not turn into another one.
  const [typed, setTyped] = useState<string>()
  const toAmount = (text: string): number | null => {
    if (!text.trim() || Number.isNaN(Number(text))) return null
    return isPercent ? Math.round((Number(text) * budget) / 100) : Number(text)
  }
  const shown = value && isPercent ? toPercent(value, budget) : value
  return (
    <IonList className="card-list">
      {budget > 0 && (
        <LabelledRow label={t('Unit')}>
          <SegmentedControl
            value={mode}
            onChange={(next) => {
              setTyped(undefined)
              onModeChange(next)
            }}
            options={[
              { value: 'unit', label: unit || t('Unit') },
              { value: 'percentage', label: '%' },
            ]}
          />
        </LabelledRow>
      )}
      <LabelledRow label={t('siteDiary.quantity', isPercent ? '%' : unit)}>
        <IonInput
          aria-label={t('Quantity')}
          type="number"
          inputmode="decimal"
          min={0}
          placeholder={placeholder}
          value={typed !== undefined && toAmount(typed) === value ? typed : shown}
          onIonFocus={(event) => void selectOnEntry(event)}
          onIonInput={({ detail }) => {
            const text = detail.value ?? ''
            setTyped(text)
            onChange(toAmount(text), parseFloat(text))
          }}
        />
      </LabelledRow>
    </IonList>
  )
}
