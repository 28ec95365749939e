import { DateTime } from 'luxon'
import { orderOfShift, roleOfShift } from './orders'
import { staffOf } from './shifts'
import { dayOf, instant } from './times'
import type { Allocation, LeaveRequest, Order, Shift } from './types'
import type { Work } from './Work'

/** What speaks for or against someone or something on a shift, under the names of the dashboard API. */
export interface Signal {
  kind: string
  severity: 'INFO' | 'WARNING' | 'ALERT'
  shift?: Shift
  order?: Order
  leave?: LeaveRequest
  days?: string[]
  /** The skill, induction or competency in question */
  name?: string
  expiryAt?: string
}

export const speaksAgainst = ({ severity }: Signal) => severity !== 'INFO'

const overlaps = (a: Shift, b: Shift) =>
  instant(a.startAt) < instant(b.endAt) && instant(b.startAt) < instant(a.endAt)

function otherShifts(work: Work, shift: Shift, isOn: (allocation: Allocation) => boolean): Signal[] {
  return work.shifts
    .where((other) => other.id !== shift.id && overlaps(other, shift))
    .filter(({ id }) => staffOf(work, id).some(isOn))
    .map((other) => ({
      kind: 'OverlappingAllocationSignal',
      severity: 'ALERT',
      shift: other,
      order: orderOfShift(work, other),
    }))
}

export const assetSignals = (work: Work, shift: Shift, assetId: number): Signal[] =>
  otherShifts(work, shift, (allocation) => allocation.assetId === assetId)

export function workerSignals(work: Work, shift: Shift, userId: number, assetId: number | null): Signal[] {
  const asset = work.assets.get(assetId)
  const signals: Signal[] = []
  if (asset)
    signals.push(
      asset.operatorIds.includes(userId)
        ? { kind: 'AssetWorkerSignal', severity: 'INFO' }
        : { kind: 'NotAssetWorkerSignal', severity: 'WARNING' },
    )
  if (roleOfShift(work, shift).workerIds.includes(userId))
    signals.push({ kind: 'WorkerRoleWorkerSignal', severity: 'INFO' })
  return [
    ...signals,
    ...otherShifts(work, shift, (allocation) => allocation.userId === userId),
    ...leaveSignals(work, shift, userId),
    ...availabilitySignals(work, shift, userId),
    ...qualificationSignals(work, shift, userId),
  ]
}

const leaveSignals = (work: Work, shift: Shift, userId: number): Signal[] =>
  work.leaveRequests
    .where(
      (leave) =>
        leave.userId === userId &&
        leave.status === 'APPROVED' &&
        dayOf(leave.startAt) <= dayOf(shift.endAt) &&
        dayOf(shift.startAt) <= dayOf(leave.endAt),
    )
    .map((leave) => ({ kind: 'OverlappingLeaveRequestSignal', severity: 'ALERT', leave }))

function availabilitySignals(work: Work, shift: Shift, userId: number): Signal[] {
  const start = DateTime.fromISO(shift.startAt, { setZone: true })
  const daysOff = work.availability.find((entry) => entry.userId === userId)?.daysOff ?? []
  if (!daysOff.includes(start.weekday)) return []
  return [{ kind: 'UnavailabilitySignal', severity: 'ALERT', days: [start.weekdayLong!.toLowerCase()] }]
}

function qualificationSignals(work: Work, shift: Shift, userId: number): Signal[] {
  const order = orderOfShift(work, shift)
  const { roleId } = work.orderRoles.need(shift.orderRoleId)
  return work.qualifications.all().flatMap(({ id, kind, name, neededFor }): Signal[] => {
    if (!neededFor) return []
    const place =
      'roleId' in neededFor
        ? neededFor.roleId === roleId && 'role'
        : 'clientId' in neededFor
          ? neededFor.clientId === order.clientId && 'Client'
          : neededFor.projectId === order.projectId && 'Project'
    if (!place) return []
    const held = work.heldQualifications
      .where((entry) => entry.userId === userId && entry.qualificationId === id)
      .at(-1)
    const isExpired = Boolean(held?.expiresOn && held.expiresOn < dayOf(shift.startAt))
    if (held && !isExpired) return []
    if (place === 'role') return [{ kind: 'MissingSkillSignal', severity: 'ALERT', name }]
    const what = `${place}${kind === 'induction' ? 'Induction' : 'Competency'}Signal`
    const severity = kind === 'induction' ? 'WARNING' : 'ALERT'
    return held
      ? [
          {
            kind: `Expired${what}`,
            severity,
            name,
            expiryAt: `${held.expiresOn}T00:00:00${shift.startAt.slice(19)}`,
          },
        ]
      : [{ kind: `Missing${what}`, severity, name }]
  })
}
