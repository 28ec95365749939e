import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { StrictMode } from 'react'
import { expect, test, vi } from 'vitest'
import type { FieldMetadata } from './FieldMetadata'
import { Form } from './Form'

const text = (id: number | string, more: Partial<FieldMetadata> = {}): FieldMetadata => ({
  id,
  type: 'text',
  floatingLabelText: `Text ${id}`,
  ...more,
})
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } })

test('tells its value once when all fields have settled, and then each change with its place', async () => {
  const onChange = vi.fn<(value: unknown, change?: unknown) => void>()
  const group: FieldMetadata = { id: 7, type: 'fieldgroup', fields: [text('inner')] }
  render(
    <StrictMode>
      <Form metadata={[text(5), { id: 3, type: 'array', field: group }]} onChange={onChange} />
    </StrictMode>,
  )
  await waitFor(() => expect(onChange).toHaveBeenCalled())
  expect(onChange.mock.calls).toEqual([[{ 5: '', 3: [] }, undefined]])

  type('Text inner', 'wet')
  expect(onChange.mock.lastCall).toEqual([
    { 5: '', 3: [{ inner: 'wet' }] },
    { id: 'inner', value: 'wet', path: ['3', '0', 'inner'] },
  ])
  expect(onChange).toHaveBeenCalledTimes(2)
})
