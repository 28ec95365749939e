import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { SearchInput } from './SearchInput'

const onChange = vi.fn()
const onTypingStart = vi.fn()
const type = (value: string) => fireEvent.change(screen.getByRole('textbox'), { target: { value } })
const wait = (time: number) => act(() => vi.advanceTimersByTime(time))

beforeEach(() => {
  cleanup()
  vi.clearAllMocks()
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

test('reports only the text at which the typing has settled', () => {
  render(<SearchInput {...{ onChange, onTypingStart }} defaultSearch="b" />)
  expect(screen.getByRole('textbox')).toHaveProperty('value', 'b')
  for (const text of ['br', 'bri', 'brid']) {
    type(text)
    wait(200)
  }
  expect([onTypingStart.mock.calls.length, onChange.mock.calls.length]).toEqual([3, 0])
  wait(300)
  expect(onChange.mock.calls).toEqual([['brid']])
})

test('a cleared search is told at once, and the text before it never', () => {
  render(<SearchInput {...{ onChange, onTypingStart }} />)
  act(() => screen.getByRole('textbox').focus())
  type('bridge')
  wait(200)
  fireEvent.click(screen.getByRole('button', { name: 'Clear' }))
  wait(1000)
  expect(onChange.mock.calls).toEqual([['']])
})

test('without a wish to know of the typing every keystroke is told', () => {
  render(<SearchInput onChange={onChange} />)
  type('b')
  type('br')
  expect(onChange.mock.calls).toEqual([['b'], ['br']])
})
