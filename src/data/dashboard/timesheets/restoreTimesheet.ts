import type { DocumentNode } from '@apollo/client'
import { Kind } from 'graphql'
import { cacheId } from '../cacheId'
import { dashboardCache } from '../dashboardCache'
import { fragments, type TimesheetFragment } from '../documents'
import { addTimesheetToDays, removeTimesheetFromDays } from './days'
import { readTimesheet } from './record'

/** What an editor of timesheets writes. The rest of the record may change under it for other reasons. */
export const editedFields = [
  'date',
  'site',
  'location',
  'workerRole',
  'asset',
  'assetTimes',
  'activities',
  'allowances',
  'comments',
  'capturedDocket',
  'digitalDocket',
] as const satisfies readonly (keyof TimesheetFragment)[]

let fragment: DocumentNode | undefined

/** The timesheet fragment, cut down to what an editor writes. */
function editedFragment(): DocumentNode {
  const names: readonly string[] = ['id', ...editedFields]
  fragment ??= {
    kind: Kind.DOCUMENT,
    definitions: fragments.timesheet.definitions.map((definition) => {
      if (definition.kind !== Kind.FRAGMENT_DEFINITION || definition.name.value !== 'timesheet')
        return definition
      const selections = definition.selectionSet.selections.filter(
        (selection) => selection.kind === Kind.FIELD && names.includes(selection.name.value),
      )
      return { ...definition, selectionSet: { ...definition.selectionSet, selections } }
    }),
  }
  return fragment
}

/** Gives a timesheet back the state in which its editor found it. */
export function restoreTimesheet(snapshot: TimesheetFragment): void {
  const edited = readTimesheet(snapshot.id)
  if (!edited) return
  if (edited.date !== snapshot.date) removeTimesheetFromDays(edited)
  dashboardCache().writeFragment({
    id: cacheId('Timesheet', snapshot.id),
    fragment: editedFragment(),
    fragmentName: 'timesheet',
    data: snapshot,
    overwrite: true,
  })
  if (edited.date !== snapshot.date) addTimesheetToDays(snapshot)
}
