import { useReactiveVar } from '@apollo/client/react'
import { useEffect, useMemo, useState } from 'react'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { timesheetFragmentSnapshot } from '../editing'
import { restoreTimesheet } from '../record/restoreTimesheet'
import { differs } from '../record/restoreTimesheet'
import { beginEditing, endEditing, isChanged } from './editedTimesheet'

export interface Editing {
  /** The worker has changed something since the page was opened. */
  hasUpdates: boolean
  /** Gives the timesheet back the state in which the page found it. Call it before the page is left. */
  restore: () => void
}

/**
 * The undo point of a page that edits a timesheet in place. It lasts until the page is left for good: a form or a docket
 * that is opened from it, and that it comes back from, takes nothing away. Without a timesheet, or with one that can only
 * be read, there is nothing to undo.
 */
export function useEditing(timesheet: TimesheetFragment | null | undefined): Editing {
  const [path] = useState(() => RouteStore.currentPath)
  const before = useReactiveVar(timesheetFragmentSnapshot)

  useEffect(() => {
    if (timesheet) beginEditing(timesheet, path)
  }, [timesheet, path])
  useEffect(
    () => () => {
      if (!RouteStore.navigationStack.flat().includes(path ?? '')) endEditing()
    },
    [path],
  )

  const hasUpdates = useMemo(
    () => !!timesheet && before?.id === timesheet.id && differs(before, timesheet),
    [timesheet, before],
  )
  const restore = () => {
    if (timesheet && isChanged(timesheet.id)) restoreTimesheet(timesheetFragmentSnapshot()!)
  }
  return { hasUpdates, restore }
}
