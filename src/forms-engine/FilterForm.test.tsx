import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import type { FilterValues } from '#/components/classic/filterFields'
import { provideFilterForm } from '#/components/classic/filterForm'
import { Screen } from '#/components/classic/Screen'
import { FilterForm } from './FilterForm'

test('a list hears of what its user filters by, and a required date comes back when it is emptied', async () => {
  provideFilterForm(FilterForm)
  const onValuesChanged = vi.fn()
  const toolbarFilters = {
    filters: ['date', 'searchText'] as const,
    filterValues: { date: '2027-03-01T00:00:00' },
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

test('the panel gives its room to the list that is scrolled, and says what the list is filtered by', async () => {
  provideFilterForm(FilterForm)
  const page = (filterValues: FilterValues) => (
    <Screen
      title="Forms"
      location="/crew"
      toolbarFilters={{ filters: ['date', 'client'], filterValues, onValuesChanged: () => {} }}
    />
  )
  const { unmount } = render(page({ date: '2027-03-01' }))
  const button = screen.getByRole('button', { name: /Filter/ })
  fireEvent.click(button)
  const form = button.parentElement!.lastElementChild as HTMLElement
  expect(form.style.height).toBe('17rem')
  const content = screen.getByRole('main')
  const scrollTo = (scrollTop: number) => fireEvent.scroll(content, { target: { scrollTop } })
  scrollTo(80)
  expect(form.style.height).toBe('7rem')
  scrollTo(137)
  expect(button.getAttribute('aria-expanded')).toBe('false')
  expect(screen.queryByTestId('filter-badge')).not.toBeNull()

  unmount()
  render(page({}))
  expect(screen.queryByTestId('filter-badge')).toBeNull()
  cleanup()
})
