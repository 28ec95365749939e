import { useReactiveVar } from '@apollo/client/react'
import { DateTime } from 'luxon'
import { sessionVar } from '#/util/sessionVar'

/** The day that My Day shows; it doesn't move on at midnight. */
export const selectedDateVar = sessionVar<DateTime>(() => DateTime.now())

export function useSelectedDate(): [selected: DateTime, select: (date: DateTime) => void] {
  return [useReactiveVar(selectedDateVar), selectedDateVar]
}
