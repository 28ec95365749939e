import type { TimesheetPayload } from '#/data/queryapi/writes/payloads'
import { parseStored } from '#/offline/storageKeys'
import { storageService } from '#/offline/storageService'

export type CrewTimesheet = TimesheetPayload & { allocation: { id: number } }

const key = 'allocation_timesheets'

/** What a supervisor has written for the crew waits on the device, one for each allocation, until all goes out together. */
export class CrewTimesheetCache {
  private timesheets: readonly CrewTimesheet[] = []
  private readonly loading: Promise<void>

  constructor() {
    this.loading = storageService.getItem(key, []).then((stored) => {
      this.timesheets = stored as unknown as CrewTimesheet[]
    })
  }

  loadCached(): Promise<void> {
    return this.loading
  }

  /** Complete after `loadCached`. */
  getAll(): readonly CrewTimesheet[] {
    return this.timesheets
  }

  /** The newest one of an allocation counts, and stands last. */
  async addTimesheet(timesheet: CrewTimesheet): Promise<void> {
    await this.loading
    // Another tab may have written some since.
    await storageService.changeItem(
      key,
      (stored) => (this.timesheets = [...without(stored, [timesheet]), timesheet]),
    )
  }
}

const without = (stored: unknown, done: readonly Pick<CrewTimesheet, 'allocation'>[]) =>
  ((parseStored(key, stored) ?? []) as unknown as CrewTimesheet[]).filter(
    ({ allocation }) => !done.some((one) => Number(one.allocation.id) === Number(allocation.id)),
  )

/** Those that are out, or given up. */
export const clearCrewTimesheetCache = (done: readonly Pick<CrewTimesheet, 'allocation'>[]): Promise<void> =>
  storageService.changeItem(key, (stored) => without(stored, done))
