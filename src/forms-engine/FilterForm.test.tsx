import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { provideFilterForm } from '#/components/classic/filterForm'
import { Screen } from '#/components/classic/Screen'
import { FilterForm } from './FilterForm'

test('a list hears of what its user filters by, and a required date comes back when it is emptied', async () => {
  provideFilterForm(FilterForm)
  const onValuesChanged = vi.fn()
  const toolbarFilters = {
    filters: ['date', 'searchText'] as const,
    defaultDate: '2027-03-01T00:00:00',
    isRequired: { date: true },
    onValuesChanged,
  }
  render(<Screen title="Forms" location="/forms" toolbarFilters={toolbarFilters} />)
  fireEvent.click(screen.getByText('Filter'))
  const date = screen.getByLabelText<HTMLInputElement>('Date')
  expect(date.value).toBe('2027-03-01')
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(onValuesChanged).not.toHaveBeenCalled()

  fireEvent.change(screen.getByLabelText('Search'), { target: { value: 'wharf' } })
  expect(onValuesChanged).toHaveBeenLastCalledWith(
    expect.objectContaining({ searchText: 'wharf', client: null }),
  )
  fireEvent.change(date, { target: { value: '' } })
  await waitFor(() => expect(date.value).toBe('2027-03-01'))
  expect(onValuesChanged.mock.lastCall![0].date).toBe('2027-03-01T00:00:00')
  cleanup()
})
