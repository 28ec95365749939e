import type { Reference, StoreObject } from '@apollo/client'
import { editedRecords } from '#/data/dashboard/cache/edits'
import { rawRecord, writeRawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheId, cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { saveRecentRecords } from '#/data/dashboard/recentRecords'
import { t } from '#/foundation/texts/translator'
import { MessageService } from '#/util/MessageService'
import {
  contestedFields,
  differingFields,
  formatHours,
  mergeTimesheets,
  type TimesheetVersion,
} from './merging/mergeTimesheets'
import { copyIdOf, copyTimesheet } from './record/copies'
import { decidedFields, recordFieldsOf, type SentField, textOfEdited, toContent } from './record/fields'
import { evictInProgressTimesheet, readAnyTimesheet, readTimesheet, setEditOf } from './record/timesheet'
import { showVersion } from './showVersion'

/*
 * What is being edited lies beside its record, in a copy with entries of its own: lists and other pages go on showing the
 * record, and only the editor shows the edit. Whatever way the worker leaves by, an edit stays until it is saved or given
 * up, and is found again where the timesheet is opened. A timesheet that only its editor knows has no record beside it yet.
 */

/** The record as the edit began with it. */
interface Beginning {
  text: string
  version: TimesheetVersion
  /** Of a new one: the timesheets that its worker could see then. */
  known?: readonly (number | null)[]
}

const recordOf = (id: string) => rawRecord(dashboardCache(), cacheId('Timesheet', id))
const versionOf = (id: string): TimesheetVersion => toContent(readAnyTimesheet(id) ?? {})

function editOf(id: string): string | undefined {
  const edit = editedRecords(dashboardCache()).get(id)
  return edit && cacheKey(edit)
}

/** The record into which the editor of a timesheet writes. */
export const editIdOf = (id: string): string => editOf(id) ?? id

/** Only its editor knows it. */
export const isNew = (id: string): boolean => editOf(id) === id

/** One that was begun, and neither saved nor given up. */
export function findNew(isMeant: (record: StoreObject) => boolean): string | undefined {
  const begun = [...editedRecords(dashboardCache()).keys()].filter(isNew)
  return begun.find((id) => isMeant(recordOf(id) ?? {}))
}

const shiftOf = ({ trackingAllocation }: StoreObject) =>
  (trackingAllocation as unknown as Reference | null | undefined)?.__ref

/** Whether a stored record belongs to a shift. */
export const isOfShift = (record: StoreObject, allocationId: string): boolean =>
  shiftOf(record) === cacheId('TrackingAllocation', allocationId)

const beginningIn = (edit: string) => recordOf(edit)?.beginning as Beginning | undefined
export const versionAtBeginning = (edit: string): TimesheetVersion => beginningIn(edit)?.version ?? {}

export const knownAtBeginning = (edit: string) => beginningIn(edit)?.known

/** As of this moment: a page learns of a change a moment later. A new timesheet is a change as a whole. */
export function isChanged(id: string): boolean {
  const edit = editOf(id)
  return !!edit && textOfEdited(readAnyTimesheet(edit) ?? {}) !== beginningIn(edit)?.text
}

/**
 * Opens a timesheet in its editor: with the changes that were kept, else as it is by now. One that is `isReadOnly`, as
 * somebody else has written it, opens for what was begun before.
 */
export function beginEditing(id: string, isReadOnly = false): void {
  if (!recordOf(id) || (isReadOnly && !begunFor(id))) return
  if (!isNew(id) && !isChanged(id)) copyForEditor(id, copyIdOf(id))
  void saveRecentRecords(cacheId('Timesheet', editIdOf(id)))
}

const copyForEditor = (id: string, edit: string) =>
  dashboardCache().batch({
    update() {
      copyTimesheet(id, edit, copyIdOf)
      noteBeginning(id, edit)
      setEditOf(id, edit)
      takeOverBegun(id, edit)
    },
  })

/** What is in a record by now is no change of its editor's. A new one can be a change as a whole all the same. */
export function noteBeginning(id: string, edit = id, more: Partial<Beginning> = {}): void {
  const beginning: Beginning = {
    text: textOfEdited(readAnyTimesheet(id) ?? {}),
    version: versionOf(id),
    ...more,
  }
  const fields = { __typename: 'Timesheet', beginning: beginning as never }
  writeRawRecord(dashboardCache(), cacheId('Timesheet', edit), fields)
}

/** What was begun for the shift of a timesheet that somebody else has written meanwhile. */
function begunFor(id: string): string | undefined {
  const shift = shiftOf(recordOf(id)!)
  const isSettled = readAnyTimesheet(id)?.isApproved || readTimesheet(id)?.siteDiary?.isClientApproved
  if (!shift || isSettled) return undefined
  const begun = findNew((record) => shiftOf(record) === shift)
  return begun && enteredIn(begun).length > 0 ? begun : undefined
}

/** What was entered in a new timesheet since it was made. */
const enteredIn = (begun: string) => differingFields(versionAtBeginning(begun), versionOf(begun))

/** It becomes an edit of that timesheet. */
function takeOverBegun(id: string, edit: string): void {
  const begun = begunFor(id)
  if (!begun) return
  const version = versionAtBeginning(begun)
  const own = enteredIn(begun)
  const fields = recordFieldsOf((field) => own.includes(field))
  copyTimesheet(begun, edit, copyIdOf, [...fields, 'createdBy', 'modifiedBy'])
  const written = versionOf(id)
  const { activityTimes } = written
  const before = Object.fromEntries(own.map((field) => [field, version[field]]))
  noteBeginning(id, edit, { version: { ...written, ...before, activityTimes } })
  evictInProgressTimesheet(begun)
  if (own.includes('activityTimes'))
    MessageService.addMessage({
      variant: 'warning',
      text: t('timesheet.changedByOther', formatHours(activityTimes)),
    })
}

/** The changes are saved, or given up. */
export function endEditing(id: string): void {
  const edit = editOf(id)
  if (!edit) return
  setEditOf(id, null)
  if (edit !== id) evictInProgressTimesheet(edit)
}

/** Gives up what was changed, or the whole timesheet if it is new. */
export const giveUpEditing = (id: string): void => (isNew(id) ? evictInProgressTimesheet(id) : endEditing(id))

/**
 * Takes up what others have changed in the record since the edit began with it. Gives the fields in which both sides have
 * changed the same thing: there the edit counts from now on.
 */
export function takeUpChanges(id: string): SentField[] {
  const edit = editOf(id)
  const before = edit && edit !== id && beginningIn(edit)
  if (!before || !recordOf(id)) return []
  copyTimesheet(id, edit, copyIdOf, decidedFields)
  const versions = [before.version, versionOf(edit), versionOf(id)] as const
  const [base, mine, theirs] = versions
  if (differingFields(base, theirs).length === 0) return []
  const own = differingFields(base, mine)
  const joined = mergeTimesheets(base, { ...mine, isMeant: true }, theirs)
  const others = recordFieldsOf((field) => !own.includes(field))
  dashboardCache().batch({
    update() {
      copyTimesheet(id, edit, copyIdOf, others)
      showVersion({ ...readAnyTimesheet(edit), id: edit }, joined)
      noteBeginning(id, edit)
    },
  })
  return contestedFields(...versions)
}
