import { getOrderProgress, type SiteDiarySectionsFragment } from '#/data/dashboard/documents'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import type { SiteDiaryIdentifier } from '../siteDiaryIdentifier'

export type ProgressEntry = NonNullable<SiteDiarySectionsFragment['orderActivityActuals']>[number]

/** Of one activity of the order: what it shall come to, and what was done of it up to the diary's day. */
export interface ActivityProgress {
  budget: number
  done: number
}

/** The order's activities by their database ids; one that nobody has budgeted or reported has nothing of both. */
export function useOrderProgress({ orderId, date }: SiteDiaryIdentifier) {
  const { data, refetch } = useCachedQuery(getOrderProgress, { orderId, progressAsOf: date })
  const nodes = data?.orderProgress?.edges.map(({ node }) => node) ?? []
  const progressOf = (activityId: number | undefined): ActivityProgress => {
    const found = nodes.find((node) => node.activityId === activityId)
    return { budget: found?.budgetedAmount ?? 0, done: found?.actualAmount ?? 0 }
  }
  return { progressOf, refetch }
}

/** Sums of amounts carry the small errors of binary fractions. */
export const exact = (amount: number): number => Number(amount.toPrecision(12))
