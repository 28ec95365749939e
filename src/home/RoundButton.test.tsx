import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { RoundButton } from './RoundButton'

test('a double tap counts once, also on a phone that is long at work for its first half', () => {
  const start = vi.fn(() => {
    for (const end = performance.now() + 600; performance.now() < end;);
  })
  render(<RoundButton data-testid="break" icon="" caption="Start Break" onClick={start} />)
  const taps = [1, 2].map(() => new MouseEvent('click', { bubbles: true }))
  for (const tap of taps) screen.getByTestId('break').dispatchEvent(tap)
  expect(start).toHaveBeenCalledOnce()
})
