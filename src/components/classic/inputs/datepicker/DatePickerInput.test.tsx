import { act, cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeEach, expect, test, vi } from 'vitest'
import { RouteStore } from '#/state/navigation/RouteStore'
import { DatePickerInput, type DatePickerInputProps } from './DatePickerInput'

const onDateChange = vi.fn()
const panel = () => screen.queryByRole('dialog')
const pause = () => act(() => new Promise((resolve) => setTimeout(resolve, 250)))

async function open(props: Partial<DatePickerInputProps>) {
  render(<DatePickerInput onDateChange={onDateChange} {...props} />)
  await userEvent.click(screen.getByRole('button', { name: /^Date/ }))
}

beforeEach(() => {
  cleanup()
  vi.clearAllMocks()
})

test.each([
  { date: '2026-01-15', day: '29 December 2025', chosen: '2025-12-29' },
  { date: '2025-12-15', day: '1 January 2026', chosen: '2026-01-01' },
  { date: '2026-03-01', day: '23 February 2026', chosen: '2026-02-23' },
])('$day is chosen in the month of $date', async ({ date, day, chosen }) => {
  await open({ date, yearRange: [Number(date.slice(0, 4)), Number(date.slice(0, 4))] })
  await userEvent.click(screen.getAllByRole('button', { name: day })[0])
  expect(onDateChange.mock.calls).toEqual([[chosen]])
  await pause()
  expect(panel()).toBeNull()
})

test('the calendar opens at the chosen month, whatever years another picker offered before', async () => {
  await open({ date: '1960-02-03', yearRange: [1920, 2020] })
  cleanup()
  await open({ date: '2026-02-03' })
  expect(screen.getByRole('button', { name: '3 February 2026', pressed: true })).toBeTruthy()
})

test('the phone’s back button closes the panel, not the page', async () => {
  RouteStore.push('/menu')
  await open({ date: '2026-05-04' })
  act(() => RouteStore.onBackButtonPress())
  await pause()
  expect([panel(), RouteStore.currentPath]).toEqual([null, '/menu'])
  expect(onDateChange).not.toHaveBeenCalled()
  RouteStore.onBackButtonPress()
  expect(RouteStore.currentPath).toBe('/')
})

test('the panel does not stay when its page is left', async () => {
  RouteStore.push('/menu')
  await open({})
  act(() => RouteStore.pop())
  await pause()
  expect(panel()).toBeNull()
})
