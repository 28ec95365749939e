import { decideAsShown } from '#/data/writing/asShown'
import { rawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import type { SupervisorTimesheetFragment, TimesheetFragment } from '#/data/dashboard/documents'
import type { SaveResult } from '#/data/dashboard/runMutation'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'
import { t } from '#/foundation/texts/translator'
import { isSame } from '#/state/edits'
import { inThisSession } from '#/state/session'
import { makeLocalOnlyId } from '#/util/localIds'
import { editIdOf, endEditing, isChanged, isNew, takeUpChanges } from '../editing'
import { formatHours } from '../merging/mergeTimesheets'
import { copyTimesheet } from '../record/copies'
import { moveBetweenDays } from '../record/days'
import {
  type AnyTimesheet,
  editedFields,
  recordFieldsOf,
  type SentField,
  textOfEdited,
  toContent,
} from '../record/fields'
import { isOthers } from '../record/isOthers'
import { evictInProgressTimesheet, readAnyTimesheet, readTimesheet } from '../record/timesheet'
import { positionForSave, setTimesheetCoordinates } from './saving'

const recordOf = (id: string) => rawRecord(dashboardCache(), cacheId('Timesheet', id))

/** Lays the edit over its record; gives the way back. */
function putEditIntoRecord(id: string): () => void {
  const edit = editIdOf(id)
  if (edit === id) return () => undefined
  const before = recordOf(id)
  // The server settles the day of what it has, and may have moved it.
  const names = before?.serverVersion ? recordFieldsOf(() => true) : editedFields.map(([field]) => field)
  copyTimesheet(edit, id, () => makeLocalOnlyId(), before && names)
  if (!before) return () => evictInProgressTimesheet(id)
  const date = recordOf(id)?.date
  moveBetweenDays(id, before.date, date)
  return () => {
    // The server may have given it its own meanwhile.
    const { timesheetId } = recordOf(id) ?? before
    writeCacheFields(cacheId('Timesheet', id), { ...before, timesheetId })
    moveBetweenDays(id, date, before.date)
  }
}

/** What others have made of a field, where an edit can contradict them. */
const theirs: { [Field in SentField]?: (timesheet: AnyTimesheet) => string | null | undefined } = {
  activityTimes: (timesheet) =>
    formatHours(toContent(timesheet).activityTimes) || t('timesheet.activities.breaks'),
  location: ({ location }) => location || t('timesheet.location'),
  workerRoleId: () => t('Task'),
  assetTimes: () => t('Assets'),
  digitalDocketId: () => t('timesheet.digitalDocket'),
  capturedDocket: ({ capturedDocket }) => capturedDocket?.number || t('Docket'),
}

type AnyEdited = Partial<TimesheetFragment> | SupervisorTimesheetFragment

const objectionTo = (id: string, contested: readonly SentField[]): string | undefined => {
  const values = contested.map((field) => theirs[field]?.(readAnyTimesheet(id) ?? {}))
  return values.length > 0 ? t('timesheet.changedByOther', values.join(', ')) : undefined
}

const signedBy = ({ signatureName, clientSignatureName }: AnyEdited) => [signatureName, clientSignatureName]

/** What its page shows of a timesheet. */
const seenIn = (timesheet: AnyEdited) => [textOfEdited(timesheet), timesheet.statusV2, ...signedBy(timesheet)]

interface Sending {
  /** Reads the record anew, if that can be done now. What has to wait is compared when it is sent. */
  refresh: () => Promise<unknown>
  send: () => Promise<SaveResult>
  /** For a signature: the timesheet as it stood on the page. */
  signed?: TimesheetFragment
}

/**
 * Sends the record with the edit in it. Where somebody else has changed the same thing, the worker decides first; and what
 * the server refuses is only an edit again.
 */
export async function sendEdited(id: string, { refresh, send, signed }: Sending): Promise<SaveResult> {
  const here = inThisSession()
  /** From here on nothing is waited for: an answer in between would count as what the edit was made from. */
  const read = async () => {
    const [position] = await here(Promise.all([positionForSave(), isNew(id) || refresh()]))
    return { position, error: objectionTo(id, takeUpChanges(id)) }
  }
  type Newest = Awaited<ReturnType<typeof read>>
  const write = async ({ position }: Newest) => {
    const takeBack = putEditIntoRecord(id)
    if (position) setTimesheetCoordinates(id, position)
    const result = await here(send())
    if (result.success || result.isKept) endEditing(id)
    else takeBack()
    return result
  }
  // Who saves changes what was signed, and has to know that; who signs, all that stands above the signature.
  const see = signed ? seenIn : signedBy
  const edited = () => readAnyTimesheet(editIdOf(id)) ?? {}
  const shown = see(signed ?? edited())
  const show = () => see(edited())
  /** With nothing of the worker's own in it, what somebody else has corrected is no longer theirs to sign. */
  const isTaken = () => {
    const newest = signed && readTimesheet(id)
    return !!newest && isOthers(newest) && !isChanged(id) && !isSame(show(), shown)
  }
  return decideAsShown({
    name: 'timesheet',
    shown,
    read,
    show,
    objection: ({ error }) => error ?? (isTaken() ? t('timesheet.correctedUnsigned') : undefined),
    send: write,
  })
}
