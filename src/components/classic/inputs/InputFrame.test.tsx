/*
 * Checks when a frame reports taps, that a fixed one reports none, and when it offers its clear
 * button. Focus is a prop here, so a test sets it directly instead of tapping first.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeEach, expect, test, vi } from 'vitest'
import { InputFrame } from './InputFrame'

beforeEach(cleanup)

test('tells of taps into the frame and, from then on, of the first one elsewhere', () => {
  const onFocusChange = vi.fn()
  render(
    <>
      <InputFrame onFocusChange={onFocusChange}>
        <span>value</span>
        <div>panel</div>
      </InputFrame>
      <p>page</p>
    </>,
  )
  const frame = screen.getByTestId('global-input-component')
  // The area is set by hand, as a simulated page has no layout. A tap at y 10 lies inside it, one
  // at 200 below.
  vi.spyOn(frame, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 100, 50))
  // With a `detail` of 0 the frame would take the click for a key press and ignore its position.
  // Clearing the mock first leaves just the calls of this tap.
  const tap = (text: string, clientY: number) => {
    onFocusChange.mockClear()
    fireEvent.click(screen.getByText(text), { detail: 1, clientX: 10, clientY })
    return onFocusChange.mock.calls.flat()
  }

  expect(tap('page', 200)).toEqual([])
  expect(tap('value', 10)).toEqual([true])
  // Now the listener on the document judges the tap and the frame's own handler stands back, so
  // `true` comes once, not twice.
  expect(tap('value', 10)).toEqual([true])
  // It belongs to the frame's element, but lies beside the frame.
  expect(tap('panel', 200)).toEqual([false])
  expect(tap('page', 200)).toEqual([])
})

// Both states count as fixed: the button is disabled, and the hook for taps gets no callback.
test('a disabled or read-only picker opens nothing', async () => {
  const onFocusChange = vi.fn()
  render(
    <>
      <InputFrame isPicker isDisabled placeholder="one" onFocusChange={onFocusChange} />
      <InputFrame isPicker isReadOnly placeholder="two" onFocusChange={onFocusChange} />
    </>,
  )
  await userEvent.click(screen.getByText('one'))
  await userEvent.click(screen.getByText('two'))
  expect(onFocusChange).not.toHaveBeenCalled()
})

test.each([
  { isFocused: false, icons: 0 },
  { isFocused: true, icons: 1 },
])('the value can be cleared while the frame has the focus: $isFocused', ({ isFocused, icons }) => {
  render(
    <InputFrame controlIcon="dropDown" isFocused={isFocused} onClear={() => undefined}>
      value
    </InputFrame>,
  )
  expect(screen.queryAllByRole('button', { name: 'Clear' })).toHaveLength(icons)
})
