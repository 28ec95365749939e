import type { ShiftSiteDiaryFragment } from '#/data/dashboard/documents'

export type SiteDiaryStatus = 'Approved' | 'Submitted' | 'Pending'

/** A diary of one order and day, on the server or as a draft on the device. */
export interface SupervisorShiftSiteDiary {
  /** A draft of the order-based design. */
  isLegacy: boolean
  id: string
  createdBy: { workerId: number; fullName?: string | null } | null
  status: SiteDiaryStatus
}

export function shiftSiteDiaryStatus(
  diary: Omit<ShiftSiteDiaryFragment, 'id' | '__typename'>,
): SiteDiaryStatus {
  if (diary.clientSignature && diary.clientSignatureName) return 'Approved'
  return diary.submittedBy?.workerId && diary.submittedAt ? 'Submitted' : 'Pending'
}

/** The worker's own diaries, and those of the others, each person's together. */
export function splitSiteDiariesByCreator(
  workerId: number | undefined,
  siteDiaries: readonly SupervisorShiftSiteDiary[],
): [own: SupervisorShiftSiteDiary[], others: SupervisorShiftSiteDiary[][]] {
  const byCreator = new Map<number | undefined, SupervisorShiftSiteDiary[]>()
  for (const diary of siteDiaries) {
    const creator = diary.createdBy?.workerId
    byCreator.set(creator, [...(byCreator.get(creator) ?? []), diary])
  }
  byCreator.delete(undefined)
  const own = byCreator.get(workerId) ?? []
  byCreator.delete(workerId)
  return [own, [...byCreator.values()]]
}
