import { makeAutoObservable, observableRef, observableShallow } from 'mobx'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { onSessionEnd } from '#/util/sessionEnd'
import { SiteDiaryStore } from '../models/SiteDiaryStore'

export enum SiteDiaryWarningCode {
  /** With time that the server has. */
  ExistingTimesheetOverlap = 'EXISTING_TIMESHEET_OVERLAP',
  /** With the worker's time in another order task of the same diary. */
  InternalSiteDiaryOverlap = 'INTERNAL_SITEDIARY_OVERLAP',
}

export interface WorkerWarning {
  code: SiteDiaryWarningCode
  message: string
}

export interface WorkerOverlapMessages {
  workerId: number
  messages: readonly string[]
}

/** What speaks against the times of the workers of one order task. */
export class OrderTaskWarnings {
  workerWarnings = new Map<number, readonly WorkerWarning[]>()
  /** The newest question to the server about each worker's other time, while it has no answer. */
  checks = new Map<number, object>()

  constructor() {
    makeAutoObservable(
      this,
      {
        workerWarnings: observableShallow,
        checks: observableShallow,
        getWorkerOverlappingWarning: false,
        getWarningCount: false,
      },
      { autoBind: true },
    )
  }

  /** In the place of the worker's earlier ones of that code. */
  setWorkerWarnings(workerId: number, code: SiteDiaryWarningCode, messages: readonly string[]): void {
    const others = this.workerWarnings.get(workerId)?.filter((warning) => warning.code !== code) ?? []
    const warnings = [...others, ...messages.map((message) => ({ code, message }))]
    if (warnings.length) this.workerWarnings.set(workerId, warnings)
    else this.workerWarnings.delete(workerId)
  }

  /** Of the workers that are named; nobody named means that nobody has any. */
  setWarnings(code: SiteDiaryWarningCode, workers: readonly WorkerOverlapMessages[]): void {
    if (workers.length === 0) return this.clearCode(code)
    for (const { workerId, messages } of workers) this.setWorkerWarnings(workerId, code, messages)
  }

  clearCode(code: SiteDiaryWarningCode): void {
    for (const workerId of this.workerWarnings.keys()) this.setWorkerWarnings(workerId, code, [])
  }

  /** Also of the answers that are still to come. */
  removeAllWorkerWarnings(workerId: number): void {
    this.workerWarnings.delete(workerId)
    this.checks.delete(workerId)
  }

  beginCheck(workerIds: readonly number[]): object {
    const check = {}
    for (const workerId of workerIds) this.checks.set(workerId, check)
    return check
  }

  /** An answer counts for those workers about whom nothing newer was asked, and who are still in the crew. */
  endCheck(check: object, found: readonly WorkerOverlapMessages[]): void {
    for (const [workerId, newest] of this.checks) {
      if (newest !== check) continue
      this.checks.delete(workerId)
      const { messages = [] } = found.find((worker) => worker.workerId === workerId) ?? {}
      this.setWorkerWarnings(workerId, SiteDiaryWarningCode.ExistingTimesheetOverlap, messages)
    }
  }

  getWorkerOverlappingWarning(workerId: number): string | undefined {
    return this.workerWarnings.get(workerId)?.[0]?.message
  }

  /** How many workers have one. */
  getWarningCount(codes: readonly SiteDiaryWarningCode[]): number {
    return [...this.workerWarnings.values()].filter((warnings) =>
      warnings.some(({ code }) => codes.includes(code)),
    ).length
  }
}

export const existingOverlapOrderText = (workers: number): string =>
  workers === 1
    ? t('siteDiary.orderOverlappingTimesheet')
    : t('siteDiary.orderOverlappingTimesheets', workers)

export function internalOverlapOrderText(workers: number): string | null {
  if (!FeatureFlags.overlapping_times_within_site_diary.isEnabled()) return null
  return workers === 1
    ? t('siteDiary.orderOverlappingTimeBlock')
    : t('siteDiary.orderOverlappingTimeBlocks', workers)
}

/** Those of the diary that is open. */
export class OrderTaskWarningsStoreClass {
  private orderTaskWarnings = new Map<number, OrderTaskWarnings>()

  constructor() {
    makeAutoObservable<this, 'orderTaskWarnings' | 'countOf'>(
      this,
      { orderTaskWarnings: observableRef, getOrderTaskWarnings: false, countOf: false },
      { autoBind: true },
    )
  }

  /** Made when somebody asks for them, who may be a screen that draws. */
  getOrderTaskWarnings(orderTaskId: number): OrderTaskWarnings {
    const warnings = this.orderTaskWarnings.get(orderTaskId) ?? new OrderTaskWarnings()
    this.orderTaskWarnings.set(orderTaskId, warnings)
    return warnings
  }

  /** Nobody is warned of an order task that was not worked. */
  private countOf(code: SiteDiaryWarningCode): number {
    const orderTasks = SiteDiaryStore.selectedOrderStore?.activeOrderTasks ?? []
    return orderTasks.reduce(
      (total, { orderTask }) => total + this.getOrderTaskWarnings(orderTask.id).getWarningCount([code]),
      0,
    )
  }

  get orderOverlappingWarningForExistingTimesheets(): string | null {
    const workers = this.countOf(SiteDiaryWarningCode.ExistingTimesheetOverlap)
    return workers ? existingOverlapOrderText(workers) : null
  }

  /** Each such worker stands in both order tasks. */
  get orderOverlappingWarningForInternalTimeBlocks(): string | null {
    const places = this.countOf(SiteDiaryWarningCode.InternalSiteDiaryOverlap)
    return places ? internalOverlapOrderText(Math.floor(places / 2)) : null
  }

  /** Whoever has one can't sign the diary. */
  get orderWarning(): string | null {
    return (
      this.orderOverlappingWarningForInternalTimeBlocks ?? this.orderOverlappingWarningForExistingTimesheets
    )
  }

  /** With the diary. Answers about it that are still to come reach nobody. */
  clearAllOrderTaskWarnings(): void {
    this.orderTaskWarnings = new Map()
  }
}

export const OrderTaskWarningsStore = new OrderTaskWarningsStoreClass()
onSessionEnd(OrderTaskWarningsStore.clearAllOrderTaskWarnings)
