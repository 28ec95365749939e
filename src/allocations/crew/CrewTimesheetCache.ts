import type { TimesheetPayload } from '#/data/queryapi/writes/payloads'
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
    this.removeDuplicateAllocations(timesheet.allocation)
    this.timesheets = [...this.timesheets, timesheet]
    await storageService.setItem(key, this.timesheets)
  }

  private removeDuplicateAllocations({ id }: CrewTimesheet['allocation']): void {
    this.timesheets = this.timesheets.filter(({ allocation }) => Number(allocation.id) !== Number(id))
  }
}

/** Those that are out, or given up. */
export const clearCrewTimesheetCache = (done: readonly Pick<CrewTimesheet, 'allocation'>[]): Promise<void> =>
  storageService.changeItem(key, (stored) =>
    ((stored ?? []) as CrewTimesheet[]).filter(
      ({ allocation }) => !done.some((one) => Number(one.allocation.id) === Number(allocation.id)),
    ),
  )
