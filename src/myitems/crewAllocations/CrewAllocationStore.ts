import { makeAutoObservable, observableRef } from 'mobx'
import type { Reference, TimesheetPayload } from '#/data/queryapi/writes/payloads'
import { parseStored } from '#/offline/storageKeys'
import { storageService } from '#/offline/storageService'
import { whileSessionLasts } from '#/state/session'
import { onSessionEnd } from '#/util/sessionEnd'

const KEY = 'crew_timesheets'

/** What a timesheet takes from a worker's shift; the crew's list on the device knows no more of it. */
export interface CrewShift {
  id: number
  date: string
  start_time: string
  end_time: string
  start_datetime: string
  end_datetime: string
  status: { name: string }
  user: { id: number; full_name: string } | null
  order: {
    id: number
    client: { id: number; name: string } | null
    project: { id: number; name: string } | null
  }
  order_task: { task: { id: number; name: string }; description: string | null }
  my_assets?: readonly { asset: { id: number } }[] | null
  timesheet: { id: number } | null
}

const named = (record: { id: number; name: string } | null) => record && { id: record.id, name: record.name }

/** All that a worker's shift decides. */
type FromShift = 'order' | 'client' | 'project' | 'task' | 'allocation' | 'user' | 'assets'
export type CrewTimesheet = Omit<TimesheetPayload, FromShift>
type PreparedTimesheet = TimesheetPayload & { allocation: Reference }
type Prepared = readonly PreparedTimesheet[]

const without = (all: Prepared, done: readonly TimesheetPayload[]): Prepared =>
  all.filter(({ allocation }) => !done.some((one) => one.allocation?.id === allocation.id))

/** The crew's timesheets on their way to the office: prepared here, sent together. They outlast a reload. */
class CrewAllocationStoreClass {
  timesheets: Prepared = []
  selectedAllocations: readonly CrewShift[] = []

  constructor() {
    makeAutoObservable(
      this,
      {
        timesheets: observableRef,
        selectedAllocations: observableRef,
        isPrepared: false,
        withoutTimesheet: false,
      },
      { autoBind: true },
    )
  }

  setSelectedAllocations(allocations: readonly CrewShift[]): void {
    this.selectedAllocations = allocations
  }

  isPrepared({ id }: CrewShift): boolean {
    return this.timesheets.some(({ allocation }) => allocation.id === id)
  }

  /** Those of which neither the office nor this store has a timesheet: no shift gets two. */
  withoutTimesheet(shifts: readonly CrewShift[]): CrewShift[] {
    return shifts.filter((shift) => !shift.timesheet?.id && !this.isPrepared(shift))
  }

  /** One for each selected shift. */
  addTimesheet(values: CrewTimesheet): void {
    const added = this.selectedAllocations.map(({ id, user, order, order_task, my_assets }) => ({
      ...values,
      allocation: { id },
      user: { id: user!.id },
      order: { id: order.id },
      // With their names, which the device shows as long as they wait there.
      client: named(order.client),
      project: named(order.project),
      task: named(order_task.task),
      assets: my_assets?.map(({ asset }) => ({ id: asset.id })),
    }))
    this.keep((all) => [...without(all, added), ...added])
  }

  removeTimesheet(allocationId: number): void {
    this.keep((all) => all.filter(({ allocation }) => allocation.id !== allocationId))
  }

  /** The office has them. */
  forget(taken: readonly TimesheetPayload[]): void {
    this.keep((all) => without(all, taken))
  }

  clear(): void {
    this.forget(this.timesheets)
    this.selectedAllocations = []
  }

  /** What has waited on the device since before the page was loaded. */
  restore(): Promise<void> {
    return whileSessionLasts(async (here) => {
      if (this.timesheets.length > 0) return
      const stored = await here(storageService.getItem(KEY, []))
      if (this.timesheets.length === 0) this.hold(stored as unknown as Prepared)
    })
  }

  /** The device still has them for their supervisor's next session. */
  endSession(): void {
    this.hold([])
    this.selectedAllocations = []
  }

  private hold(timesheets: Prepared): void {
    this.timesheets = timesheets
  }

  /** On the device there may be some of another tab as well. */
  private keep(change: (all: Prepared) => Prepared): void {
    this.hold(change(this.timesheets))
    // The storage has told the user.
    storageService
      .changeItem(KEY, (stored) => change((parseStored(KEY, stored) ?? []) as unknown as Prepared))
      .catch((error: unknown) => console.error('[gt]: Unable to keep timesheets of the crew:', error))
  }
}

export const CrewAllocationStore = new CrewAllocationStoreClass()
onSessionEnd(CrewAllocationStore.endSession)
