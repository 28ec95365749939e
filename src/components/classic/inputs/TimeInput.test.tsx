import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { TimeInput } from './TimeInput'

function Hours() {
  const [time, setTime] = useState('01:30')
  return <TimeInput isNumberInput value={time} onChange={setTime} />
}

test('hours that were mistyped and cleared are again those from before', async () => {
  render(<Hours />)
  const field = screen.getByTestId<HTMLInputElement>('timeInput')
  await userEvent.click(field)
  await userEvent.keyboard('5')
  expect(field.value).toBe('00:05')
  await userEvent.click(screen.getByRole('button', { name: 'Clear' }))
  expect(field.value).toBe('')
  await userEvent.tab()
  expect(field.value).toBe('01:30')

  await userEvent.click(field)
  await userEvent.keyboard('800')
  await userEvent.tab()
  expect(field.value).toBe('08:00')
  cleanup()
})
