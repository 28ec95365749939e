import { makeVar } from '@apollo/client'
import { useReactiveVar } from '@apollo/client/react'
import { DateTime } from 'luxon'
import { onSessionEnd } from '#/util/sessionEnd'

/** The day that My Day shows; it doesn't move on at midnight. */
export const selectedDateVar = makeVar<DateTime>(DateTime.now())
onSessionEnd(() => void selectedDateVar(DateTime.now()))

export function useSelectedDate(): [selected: DateTime, select: (date: DateTime) => void] {
  return [useReactiveVar(selectedDateVar), selectedDateVar]
}
