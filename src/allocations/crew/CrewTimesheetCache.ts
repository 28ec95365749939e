import { makeAutoObservable, observableRef } from 'mobx'
import type { Reference, TimesheetPayload } from '#/data/queryapi/writes/payloads'
import { parseStored } from '#/offline/storageKeys'
import { storageService } from '#/offline/storageService'
import { onTabChange } from '#/offline/tabInUse'
import { whileSessionLasts } from '#/state/session'
import { onSessionEnd } from '#/util/sessionEnd'

export type PreparedTimesheet = TimesheetPayload & { allocation: Reference }
type OfShift = Pick<TimesheetPayload, 'allocation'>
type Change = (timesheets: readonly PreparedTimesheet[]) => readonly PreparedTimesheet[]

const without = (timesheets: readonly PreparedTimesheet[], others: readonly OfShift[]) =>
  timesheets.filter(
    ({ allocation }) => !others.some((other) => Number(other.allocation?.id) === Number(allocation.id)),
  )

/**
 * What a supervisor has written for a crew waits on the device, one timesheet for each shift, until all go out together. It
 * outlasts a reload, and each tab has what the others have made of it.
 */
export class CrewTimesheetCache {
  all: readonly PreparedTimesheet[] = []
  private lastWrite: Promise<unknown> = Promise.resolve()
  /** A full device has less than this page. */
  private isKept = true

  constructor(private readonly key: 'allocation_timesheets' | 'crew_timesheets') {
    makeAutoObservable<this, 'key' | 'lastWrite' | 'isKept'>(
      this,
      { all: observableRef, key: false, lastWrite: false, isKept: false },
      { autoBind: true },
    )
    // The device still has them for their supervisor's next session.
    onSessionEnd(() => this.hold([]))
    onTabChange(this.loadCached)
  }

  /** Takes up what is on the device; true when that is something else. */
  async loadCached(): Promise<boolean> {
    const isOther = await whileSessionLasts(async (here) => {
      for (;;) {
        const write = this.lastWrite
        await here(write)
        const stored = await here(storageService.getItem(this.key, []))
        if (!this.isKept) return false
        if (write !== this.lastWrite) continue
        const before = this.all
        this.hold(stored as unknown as PreparedTimesheet[])
        return JSON.stringify(before) !== JSON.stringify(stored)
      }
    })
    return !!isOther
  }

  /** The newest one of a shift counts, and stands last. */
  add(timesheets: readonly PreparedTimesheet[]): Promise<void> {
    return this.change((all) => [...without(all, timesheets), ...timesheets])
  }

  /** They are out, or given up. */
  remove(timesheets: readonly OfShift[]): Promise<void> {
    return this.change((all) => without(all, timesheets))
  }

  private hold(timesheets: readonly PreparedTimesheet[]): void {
    this.all = timesheets
  }

  /** Of what lies on the device by then: other tabs write there as well. */
  private async change(how: Change): Promise<void> {
    const all = how(this.all)
    this.hold(all)
    const next = (stored: unknown) =>
      how((parseStored(this.key, stored) ?? []) as unknown as PreparedTimesheet[])
    const write = storageService.changeItem(this.key, this.isKept ? next : () => all).then(
      () => (this.isKept = true),
      (error: unknown) => {
        // The storage has told the user.
        this.isKept = false
        console.error('[gt]: Unable to keep timesheets of the crew:', error)
      },
    )
    this.lastWrite = write
    await write
  }
}

/** Of the crew of a shift, by whoever leads it. */
export const shiftCrewTimesheets = new CrewTimesheetCache('allocation_timesheets')
