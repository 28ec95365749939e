import { makeAutoObservable, observableRef } from 'mobx'
import { CrewTimesheetCache, type PreparedTimesheet } from '#/allocations/crew/CrewTimesheetCache'
import type { TimesheetPayload } from '#/data/queryapi/writes/payloads'
import { onSessionEnd } from '#/util/sessionEnd'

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

/** The crew's timesheets on their way to the office: prepared here, sent together. */
class CrewAllocationStoreClass {
  private readonly prepared = new CrewTimesheetCache('crew_timesheets')
  selectedAllocations: readonly CrewShift[] = []

  constructor() {
    makeAutoObservable<this, 'prepared'>(
      this,
      {
        prepared: false,
        selectedAllocations: observableRef,
        isPrepared: false,
        withoutTimesheet: false,
      },
      { autoBind: true },
    )
  }

  get timesheets(): readonly PreparedTimesheet[] {
    return this.prepared.all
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
    void this.prepared.add(added)
  }

  removeTimesheet(allocationId: number): void {
    void this.prepared.remove([{ allocation: { id: allocationId } }])
  }

  /** The office has them. */
  forget(taken: readonly TimesheetPayload[]): void {
    void this.prepared.remove(taken)
  }

  clear(): void {
    this.forget(this.timesheets)
    this.selectedAllocations = []
  }

  /** What has waited on the device since before the page was loaded. */
  restore(): Promise<unknown> {
    return this.prepared.loadCached()
  }
}

export const CrewAllocationStore = new CrewAllocationStoreClass()
onSessionEnd(() => CrewAllocationStore.setSelectedAllocations([]))
