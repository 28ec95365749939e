/*
 * Tests what `QuantityInput` reports and shows while a percentage is typed, and how the two
 * percent functions round. The kit's input is replaced by a plain one that passes its text on in
 * the same event shape. A small form holds the amount as a parent would, so each typed text goes
 * through a full round of change and render.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState, type ChangeEvent } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { percentOfBudget, percentOfExpected } from './percent'
import { QuantityInput } from './QuantityInput'

interface KitInput {
  value?: string | number
  onIonInput: (event: { detail: { value: string } }) => void
}

/** The kit's input tells nothing outside a browser. */
vi.mock('@ionic/react', async (original) => ({
  ...(await original<object>()),
  IonInput: ({ onIonInput, value }: KitInput) => (
    <input
      value={value ?? ''}
      onChange={({ target }: ChangeEvent<HTMLInputElement>) =>
        onIonInput({ detail: { value: target.value } })
      }
    />
  ),
}))
afterEach(cleanup)

/** Gives the amount that comes of what is typed, with what the input shows then. */
function type(texts: readonly string[], budget: number) {
  // Each render of `Form` overwrites this, so after the last event it holds the newest state.
  let amount: number | null = 0
  function Form() {
    const [value, setValue] = useState<number | null>(0)
    amount = value
    return (
      <QuantityInput
        {...{ budget, value }}
        mode="percentage"
        toPercent={percentOfBudget}
        unit="m"
        onModeChange={() => undefined}
        onChange={setValue}
      />
    )
  }
  render(<Form />)
  const input = screen.getByRole<HTMLInputElement>('textbox')
  for (const value of texts) fireEvent.change(input, { target: { value } })
  // React keeps the same DOM element between renders, so the `input` found at the start shows the
  // latest value.
  return [amount, input.value]
}

test.each([
  ['a part of the budget in whole units', ['2', '2.5'], 200, [5, '2.5']],
  // "5" alone would be rounded to one unit, and must not become "10" under the hands.
  ['a number that is being typed stays', ['5', '50'], 10, [5, '50']],
  ['nothing', ['5', ''], 10, [null, '']],
] as const)('%s', (_, texts, budget, result) => {
  expect(type(texts, budget)).toEqual(result)
})

test('without a budget there are no parts of it', () => {
  expect(type(['2.5'], 0)).toEqual([2.5, '2.5'])
})

// 1 of 400 is 0.25 %: one decimal place gives 0.3, while whole numbers give 1 so that it does not
// read as nothing.
test.each([
  [1, 400, 0.3, 1],
  [398, 400, 99.5, 99],
  [400, 400, 100, 100],
  [3, 0, 0, 0],
])('%s of %s', (amount, budget, exactly, whole) => {
  expect([percentOfBudget(amount, budget), percentOfExpected(amount, budget)]).toEqual([exactly, whole])
})
