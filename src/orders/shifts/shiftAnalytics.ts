import { DateTime } from 'luxon'
import { formatLocalDateTime } from '#/data/dashboard/localDateTime'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'

export interface AddedWorker {
  id: number
  /** Their place in the lists of the sheet. */
  index: number
  filtered: boolean
  recommended: boolean
}

let addedWorkers: AddedWorker[] = []
let removedWorkers: number[] = []

/** Hours until a shift starts by its own clock; a start in the past is less than 0. */
const lookahead = (startAt: string) => DateTime.fromISO(formatLocalDateTime(startAt)).diffNow('hours').hours

/** What supervisors do when they plan shifts. Whom they add and remove is counted until it is saved or given up. */
export const shiftAnalytics = {
  shiftOpened(startAt: string): void {
    LegacyAnalytics.track('Orders', 'Shifts List', 'Shift Details Opened', { lookahead: lookahead(startAt) })
  },
  allocationOpened(): void {
    LegacyAnalytics.track('Orders', 'Shift Details', 'Allocation Details Opened')
  },
  addWorker(worker: AddedWorker): void {
    addedWorkers.push(worker)
  },
  removeWorker(id: number): void {
    const others = addedWorkers.filter((worker) => worker.id !== id)
    if (others.length === addedWorkers.length) removedWorkers.push(id)
    addedWorkers = others
  },
  allocated(startAt: string): void {
    LegacyAnalytics.track('Orders', 'Shift Details', 'Shift Allocated', {
      lookahead: lookahead(startAt),
      added_worker_count: addedWorkers.length,
      removed_worker_count: removedWorkers.length,
      added_recommended_worker_count: addedWorkers.filter(({ recommended }) => recommended).length,
      added_worker_ids: addedWorkers.map(({ id }) => id),
      added_worker_list_indices: addedWorkers.map(({ index }) => index),
      added_worker_is_filtered: addedWorkers.map(({ filtered }) => filtered),
      added_worker_is_recommended: addedWorkers.map(({ recommended }) => recommended),
    })
    this.forget()
  },
  forget(): void {
    addedWorkers = []
    removedWorkers = []
  },
}
