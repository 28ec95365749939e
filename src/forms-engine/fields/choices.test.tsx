/*
 * Tests the radio and checkbox fields through a whole Form, by what the page shows and what the
 * form reports. Field 5 holds the question, and its choices are A, B and a free text. The main
 * concern is the draft of that text: when it becomes an answer, and whether it survives a redraw.
 */
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import type { FieldMetadata } from '../FieldMetadata'
import { Form } from '../Form'

const choices = [
  { value: 'A' },
  { value: 'B', color: '#242E42' },
  { value: 'Something else', is_other: true },
]
const onChange = vi.fn<(value: Record<string, unknown>) => void>()
/**
 * The answer of field 5 in the latest report, or undefined before the first one.
 */
const answer = () => onChange.mock.lastCall?.[0][5]

// Labels are looked up across the whole page, so a form left from an earlier test would make 'B'
// ambiguous.
beforeEach(() => {
  cleanup()
  onChange.mockClear()
})

/**
 * The form reports once without any input; waiting for that keeps it from mixing with the reports
 * under test.
 */
const settled = () => waitFor(() => expect(onChange).toHaveBeenCalled())

async function show(type: 'radio' | 'checkbox', value: unknown, more: Partial<FieldMetadata> = {}) {
  const given = { 5: value }
  // Like a host that writes its field list anew each time it is drawn.
  const form = () => (
    <Form metadata={[{ id: 5, type, choices: [...choices], ...more }]} value={given} onChange={onChange} />
  )
  const { rerender } = render(form())
  await settled()
  return () => rerender(form())
}
const box = (label: string) => screen.getByLabelText<HTMLInputElement>(label)
const marked = () => ['A', 'B'].filter((label) => box(label).checked)
const other = () => box('Something else')

test('a text of one’s own is an answer when its input is left, and outlives whatever is drawn meanwhile', async () => {
  const drawAgain = await show('radio', 'A')
  expect([marked(), other().value]).toEqual([['A'], ''])
  fireEvent.change(other(), { target: { value: 'Icy' } })
  // Typing alone reports nothing: the form still holds A, though A is no longer marked below.
  expect(answer()).toBe('A')
  drawAgain()
  expect([marked(), other().value]).toEqual([[], 'Icy'])
  fireEvent.blur(other())
  expect(answer()).toBe('Icy')

  fireEvent.click(box('B'))
  // Picking a choice discards the free text, as a radio field has room for one answer.
  expect([answer(), marked(), other().value]).toEqual(['B', ['B'], ''])
  fireEvent.click(screen.getByText('Clear'))
  expect([answer(), marked()]).toEqual(['', []])
})

test('several choices keep the order in which they were ticked, the text of one’s own stands last', async () => {
  const drawAgain = await show('checkbox', [])
  fireEvent.click(box('B'))
  fireEvent.change(other(), { target: { value: 'Icy' } })
  drawAgain()
  expect(answer()).toEqual(['B'])
  fireEvent.blur(other())
  fireEvent.click(box('A'))
  // Leaving the input gave ['B', 'Icy']; ticking A then puts it after B but before the text.
  expect(answer()).toEqual(['B', 'A', 'Icy'])
  fireEvent.click(box('B'))
  expect(answer()).toEqual(['A', 'Icy'])
})

test('shows a stored answer as it is: doubles once, and the first text that is no choice', async () => {
  await show('checkbox', ['A', 'A', 'x', 'y'])
  expect([marked(), other().value]).toEqual([['A'], 'x'])
  fireEvent.click(box('B'))
  // The second 'A' and 'y' are gone, because a report is built from the ticked choices and the one
  // text shown.
  expect(answer()).toEqual(['A', 'B', 'x'])
})

test('the same question in two items of a list are two questions', async () => {
  const item: FieldMetadata = { id: 1, type: 'fieldgroup', fields: [{ id: 5, type: 'radio', choices }] }
  render(
    <Form
      metadata={[{ id: 9, type: 'array', min_count: 2, field: item }]}
      value={{ 9: [{ 5: 'A' }, { 5: 'A' }] }}
      onChange={onChange}
    />,
  )
  await settled()
  const [first, second] = screen.getAllByLabelText<HTMLInputElement>('B')
  fireEvent.click(first!)
  fireEvent.click(second!)
  // Buttons that share a name form one group, in which the second click would have unchecked the
  // first.
  expect(screen.getAllByLabelText<HTMLInputElement>('B').map(({ checked }) => checked)).toEqual([true, true])
})
