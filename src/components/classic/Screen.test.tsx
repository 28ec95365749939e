import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useEffect } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { personalClient } from '#/data/clients/GraphQLBatchClient'
import { provideFilterForm, type FilterFormProps } from './filterForm'
import { Screen } from './Screen'

/** Tells its value once when it comes, as the engine's form does. */
function Form({ fields, value, onChange }: FilterFormProps) {
  useEffect(() => onChange(value), []) // oxlint-disable-line react/exhaustive-deps
  const change = (next: object) => () => onChange({ ...value, ...next })
  return (
    <>
      <button onClick={change({ searchText: 'a' })}>a</button>
      <button onClick={change({ searchText: 'ab' })}>ab</button>
      <button onClick={change({ date: '' })}>no date</button>
      {fields.flatMap(({ choices = [] }) => choices.map(({ label }) => <i key={label}>{label}</i>))}
    </>
  )
}

beforeEach(() => {
  vi.useFakeTimers()
  provideFilterForm(Form)
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const tap = (name: string) => fireEvent.click(screen.getByRole('button', { name }))

test('the page has the say over every way back', () => {
  const onBack = vi.fn()
  render(<Screen rawTitle={<b>3 selected</b>} onBackButtonPress={onBack} />)
  fireEvent.click(screen.getByTestId('screen-goBack'))
  RouteStore.back()
  expect(onBack).toHaveBeenCalledTimes(2)
  expect(document.title).toBe('Quorvane | Groundtally')
})

test('nothing is added to a page while it is being sent', () => {
  const page = (waiting: boolean) => (
    <Screen waiting={waiting}>
      <Screen.Content>
        <input />
      </Screen.Content>
    </Screen>
  )
  const { rerender } = render(page(true))
  expect(screen.getByRole('textbox').closest('[inert]')).not.toBeNull()
  rerender(page(false))
  expect(screen.getByRole('textbox').closest('[inert]')).toBeNull()
})

test('the filters tell of changes, not of their first showing, and of the last one when they have settled', () => {
  const onValuesChanged = vi.fn()
  const onChangeStart = vi.fn()
  const toolbarFilters = {
    filters: ['date', 'searchText'] as const,
    filterValues: { date: '2024-05-01' },
    isRequired: { date: true },
    onValuesChanged,
    onChangeStart,
  }
  const page = render(<Screen title="Forms" location="/forms" toolbarFilters={toolbarFilters} />)
  tap('Filter')
  vi.advanceTimersByTime(1000)
  expect(onChangeStart).not.toHaveBeenCalled()

  tap('a')
  tap('ab')
  tap('no date')
  vi.advanceTimersByTime(500)
  expect(onChangeStart).toHaveBeenCalledTimes(3)
  expect(onValuesChanged).toHaveBeenCalledOnce()
  expect(onValuesChanged.mock.calls[0][0]).toMatchObject({ searchText: 'ab', date: '2024-05-01' })

  tap('a')
  page.unmount()
  vi.advanceTimersByTime(1000)
  expect(onValuesChanged).toHaveBeenCalledOnce()
})

test('the order statuses are offered as they come', async () => {
  const answer = {
    success: true,
    status: 200,
    body: { OrderStatuses: [{ id: 5, name: 'invoiced' }] },
  } as const
  vi.spyOn(personalClient, 'query').mockResolvedValue(answer)
  AppStore.device.readyResolve()
  const toolbarFilters = { filters: ['orderStatus'] as const, onValuesChanged: vi.fn() }
  render(<Screen title="Orders" location="/orders" toolbarFilters={toolbarFilters} />)
  tap('Filter')
  await act(() => vi.advanceTimersByTimeAsync(1000))
  screen.getByText('Invoiced')
})

test('a page that one comes back to has its filters open as they were, and no other page has', () => {
  const toolbarFilters = { filters: ['searchText'] as const, onValuesChanged: vi.fn() }
  const isOpen = (location: string) => {
    render(<Screen title="Forms" location={location} toolbarFilters={toolbarFilters} />)
    return screen.getByRole('button', { name: 'Filter' }).getAttribute('aria-expanded')
  }
  isOpen('/timesheets')
  tap('Filter')
  RouteStore.push('/menu')
  cleanup()

  expect(isOpen('/dockets')).toBe('false')
  cleanup()
  RouteStore.pop()
  expect(isOpen('/timesheets')).toBe('true')
})

test('a refresh that fails gives the page back', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => undefined)
  const refresh = () => Promise.reject(new Error('No answer'))
  const { container } = render(<Screen title="Forms" onRefresh={refresh} />)
  const content = container.querySelector('main')!
  const touch = (pageY: number) => ({ touches: [{ pageY }] })
  fireEvent.touchStart(content, touch(10))
  fireEvent.touchMove(content, touch(160))
  expect(container.querySelector('.pull-to-refresh-shield')).toBeNull()
  fireEvent.touchMove(content, touch(161))
  expect(container.querySelector('.pull-to-refresh-shield')).not.toBeNull()
  fireEvent.touchEnd(content)
  await act(() => vi.advanceTimersByTimeAsync(600))
  expect(container.querySelector('.pull-to-refresh')).toBeNull()
  expect(log).toHaveBeenCalledOnce()
})
