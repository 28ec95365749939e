import { useReactiveVar } from '@apollo/client/react'
import { useEffect } from 'react'
import { sessionVar } from '#/util/sessionVar'

/**
 * The sheets in which a part of a timesheet is being changed. Under them the form stays as it is: an answer of the server
 * would bring the entries under other ids, and a lost connection would take the form away, and the sheet with it.
 */
const openSheets = sessionVar<readonly object[]>([])

/** For whoever opens such a sheet. */
export function useOpenSheet(isOpen: boolean): void {
  useEffect(() => {
    if (!isOpen) return
    const sheet = {}
    openSheets([...openSheets(), sheet])
    return () => void openSheets(openSheets().filter((other) => other !== sheet))
  }, [isOpen])
}

export const useIsSheetOpen = (): boolean => useReactiveVar(openSheets).length > 0
