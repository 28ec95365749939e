import type { ReactiveVar } from '@apollo/client'
import { useReactiveVar } from '@apollo/client/react'
import { DateTime, Settings } from 'luxon'
import { useMemo } from 'react'
import { sessionVar } from '#/util/sessionVar'

/** The day that My Day shows; it doesn't move on at midnight. */
export const selectedDateVar = sessionVar<DateTime>(() => DateTime.now())

/** The day that is kept there, in the language in force: by itself it keeps that of the moment it was made in. */
export function useKeptDay(kept: ReactiveVar<DateTime>): DateTime {
  const day = useReactiveVar(kept)
  const { defaultLocale } = Settings
  return useMemo(() => day.setLocale(defaultLocale), [day, defaultLocale])
}

export function useSelectedDate(): [selected: DateTime, select: (date: DateTime) => void] {
  return [useKeptDay(selectedDateVar), selectedDateVar]
}
