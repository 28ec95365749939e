import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import type { FieldMetadata } from '../../FieldMetadata'
import { Form } from '../../Form'
import { getSelectedDates, type Weeks } from './weeks'

const onChange = vi.fn<(value: Record<string, unknown>) => void>()
const weeks = () => onChange.mock.lastCall![0].days as Weeks

beforeEach(() => {
  cleanup()
  onChange.mockClear()
})

async function show(value: Record<string, unknown>, field: Partial<FieldMetadata> = {}) {
  render(
    <Form
      metadata={[
        { id: 'end', type: 'date', floatingLabelText: 'End' },
        {
          id: 'days',
          type: 'daterange',
          start_date: '2024-03-06',
          end_date: '2024-03-12',
          field_data: { end_date: ['end'] },
          ...field,
        },
      ]}
      value={value}
      onChange={onChange}
    />,
  )
  await waitFor(() => expect(onChange).toHaveBeenCalled())
}
const endOn = (value: string) => fireEvent.change(screen.getByLabelText('End'), { target: { value } })

test('answers with its weeks at once, and takes the choice along when another answer moves the end', async () => {
  await show({}, { maxRangeDays: 20 })
  expect([weeks().length, getSelectedDates(weeks())]).toEqual([2, []])
  fireEvent.click(screen.getByLabelText('Friday'))
  expect(getSelectedDates(weeks())).toEqual(['2024-03-08'])
  endOn('0002-03-20')
  endOn('2024-03-20')
  expect(getSelectedDates(weeks())).toEqual(['2024-03-08', '2024-03-15'])
  endOn('2024-04-20')
  expect(weeks()).toEqual([])
})

test('leaves a stored answer as it is', async () => {
  const stored = [[{ id: 'friday', date: '2024-03-08', checked: true, disabled: false }]]
  await show({ days: stored })
  expect(weeks()).toEqual(stored)
})
