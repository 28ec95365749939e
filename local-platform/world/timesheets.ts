import { Refusal } from '../http'
import type { TenantUser } from '../people'
import { orderOfShift, supervises } from './orders'
import { instant } from './times'
import type { AssetTime, CapturedDocket, Timesheet, TimesheetEntry } from './types'
import type { Work } from './Work'

/** What is kept as it comes. */
const plainFields = [
  'roleId',
  'allowanceIds',
  'location',
  'coordinates',
  'comments',
  'digitalDocketId',
] as const satisfies readonly (keyof Timesheet)[]

/** What its writer decides. A field that is left out stays as it is. */
export interface TimesheetFields extends Partial<Pick<Timesheet, (typeof plainFields)[number]>> {
  entries?: Omit<TimesheetEntry, 'id'>[]
  assetTimes?: Omit<AssetTime, 'id'>[]
  capturedDocket?: (Pick<CapturedDocket, 'number' | 'picture'> & Partial<CapturedDocket>) | null
}

export interface NewTimesheet extends TimesheetFields {
  userId: number
  date: string
  allocationId?: number | null
  /** Only for a timesheet without an allocation */
  orderId?: number | null
  clientId?: number | null
  projectId?: number | null
  /** The diary in which a supervisor writes it */
  siteDiaryId?: number | null
}

export interface Submission {
  at: string
  signature: string | null
  signatureName: string | null
  clientSignature: string | null
  clientSignatureName: string | null
}

export function addTimesheet(work: Work, by: TenantUser, input: NewTimesheet): Timesheet {
  work.needUser(input.userId)
  const allocation = input.allocationId == null ? undefined : work.allocations.need(input.allocationId)
  if (allocation && allocation.userId !== input.userId)
    throw new Refusal(409, 'The allocation belongs to another worker')
  const shift = allocation && work.shifts.need(allocation.shiftId)
  const order = shift ? orderOfShift(work, shift) : work.orders.get(input.orderId)
  if (by.userId !== input.userId && !(order ? supervises(work, by, order) : by.isProjectSupervisor))
    throw new Refusal(403, `You may not write timesheets of ${work.nameOf(input.userId)}`)
  if (allocation && !input.siteDiaryId && timesheetOf(work, allocation.id))
    throw new Refusal(409, 'This allocation already has a timesheet')

  const roleId = input.roleId ?? (shift ? work.orderRoles.need(shift.orderRoleId).roleId : null)
  const clientId = input.clientId ?? order?.clientId ?? null
  if (!roleId) throw new Refusal(400, 'A timesheet needs a worker role')
  if (!clientId) throw new Refusal(400, 'A timesheet needs a site')
  const projectId = input.projectId ?? (input.clientId ? null : (order?.projectId ?? null))
  work.clients.need(clientId)
  if (projectId && work.projects.need(projectId).clientId !== clientId)
    throw new Refusal(400, 'The project belongs to another client')

  const timesheet = work.timesheets.add({
    date: input.date,
    userId: input.userId,
    allocationId: allocation?.id ?? null,
    orderId: order?.id ?? null,
    siteDiaryId: input.siteDiaryId ?? null,
    clientId,
    projectId,
    roleId: null,
    entries: [],
    assetTimes: [],
    allowanceIds: [],
    location: null,
    coordinates: null,
    comments: '',
    signature: null,
    signatureName: null,
    clientSignature: null,
    clientSignatureName: null,
    completedAt: null,
    isApproved: false,
    isProcessed: false,
    capturedDocketId: null,
    digitalDocketId: null,
    createdAt: work.stamp(),
    createdBy: by.userId,
    modifiedBy: null,
  })
  return work.timesheets.change(timesheet.id, checked(work, { ...input, roleId }))
}

export function changeTimesheet(work: Work, by: TenantUser, id: number, fields: TimesheetFields): Timesheet {
  const { capturedDocketId } = needOpen(work, by, id)
  return work.timesheets.change(id, {
    ...checked(work, fields, capturedDocketId),
    // What the client signed is no longer what stands there.
    clientSignature: null,
    clientSignatureName: null,
    modifiedBy: by.userId,
  })
}

export function submitTimesheet(work: Work, by: TenantUser, id: number, submission: Submission): Timesheet {
  const timesheet = needOpen(work, by, id)
  const allocation = work.allocations.get(timesheet.allocationId)
  if (allocation?.checkIn && !allocation.checkOut)
    throw new Refusal(409, 'This timesheet is still running: check out first')
  const { at, ...signatures } = submission
  return work.timesheets.change(id, { ...signatures, completedAt: at })
}

/** The one that counts for an allocation: the newest. */
export const timesheetOf = (work: Work, allocationId: number): Timesheet | undefined =>
  work.timesheets.where((timesheet) => timesheet.allocationId === allocationId).at(-1)

/** Its worker may change it until it is settled, a supervisor of its order until it is approved. */
function needOpen(work: Work, by: TenantUser, id: number): Timesheet {
  const timesheet = work.timesheets.need(id)
  if (timesheet.isApproved || timesheet.isProcessed)
    throw new Refusal(409, 'This timesheet has been approved and can no longer be changed')
  if (timesheet.userId !== by.userId) {
    const order = work.orders.get(timesheet.orderId)
    if (order ? supervises(work, by, order) : by.isProjectSupervisor) return timesheet
    throw new Refusal(403, 'This timesheet is not yours')
  }
  if (work.diaries.get(timesheet.siteDiaryId)?.client)
    throw new Refusal(409, 'The client has signed the site diary that holds this timesheet')
  if (timesheet.completedAt && work.setting('mobile_timesheet_edit_until_approved') !== '1')
    throw new Refusal(409, 'This timesheet has been submitted')
  return timesheet
}

function checked(work: Work, fields: TimesheetFields, docketId: number | null = null): Partial<Timesheet> {
  const { entries, assetTimes, capturedDocket, ...plain } = fields
  if (plain.roleId) work.roles.need(plain.roleId)
  if (plain.digitalDocketId) work.digitalDockets.need(plain.digitalDocketId)
  plain.allowanceIds?.forEach((id) => work.allowances.need(id))
  entries?.forEach((entry) => {
    work.activities.need(entry.activityId)
    if (!entry.startAt && !entry.minutes) throw new Refusal(400, 'An entry needs its times or its minutes')
    needOrder(entry)
  })
  assetTimes?.forEach((time) => {
    work.assets.need(time.assetId)
    needOrder(time)
  })
  const withId = <T>(item: T) => ({ ...item, id: work.newId() })
  const changes: Partial<Timesheet> = {
    ...pick(plain, plainFields),
    ...(entries && { entries: entries.map(withId) }),
    ...(assetTimes && { assetTimes: assetTimes.map(withId) }),
  }
  if (capturedDocket === null) changes.capturedDocketId = null
  if (capturedDocket)
    changes.capturedDocketId = docketId
      ? work.capturedDockets.change(docketId, capturedDocket).id
      : work.capturedDockets.add({ date: null, comments: null, ...capturedDocket }).id
  return changes
}

function needOrder({ startAt, endAt }: { startAt: string | null; endAt: string | null }) {
  if (startAt && endAt && instant(endAt) < instant(startAt))
    throw new Refusal(400, 'An end lies before its start')
}

function pick<T extends object, K extends keyof T>(from: T, keys: readonly K[]): Pick<T, K> {
  return Object.fromEntries(
    keys.filter((key) => from[key] !== undefined).map((key) => [key, from[key]]),
  ) as Pick<T, K>
}
