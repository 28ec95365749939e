import { renderHook } from '@testing-library/react'
import { DateTime, Settings } from 'luxon'
import { afterEach, expect, test } from 'vitest'
import { selectedDateVar, useSelectedDate } from './selectedDate'

const { defaultLocale } = Settings
afterEach(() => void (Settings.defaultLocale = defaultLocale))

test('the day shown speaks the language that a sign-in brings', () => {
  Settings.defaultLocale = 'en'
  selectedDateVar(DateTime.fromISO('2024-05-07'))
  Settings.defaultLocale = 'es'
  const { result } = renderHook(useSelectedDate)
  expect(result.current[0].toFormat('cccc')).toBe('martes')
})
