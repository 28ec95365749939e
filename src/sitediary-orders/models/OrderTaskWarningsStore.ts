import { makeAutoObservable, observableShallow } from 'mobx'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { onSessionEnd } from '#/util/sessionEnd'
import { SiteDiaryStore } from './SiteDiaryStore'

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

  constructor(readonly orderTaskId: number) {
    makeAutoObservable(
      this,
      {
        orderTaskId: false,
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

  /** How many workers have one; none in an order task that was not worked. */
  getWarningCount(codes: readonly SiteDiaryWarningCode[]): number {
    const orderTask = SiteDiaryStore.selectedOrderStore?.orderTasks.find(
      (one) => one.orderTask.id === this.orderTaskId,
    )
    if (orderTask?.isNotWorked) return 0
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
  orderTaskWarnings: OrderTaskWarnings[] = []

  constructor() {
    makeAutoObservable(
      this,
      {
        orderTaskWarnings: observableShallow,
        getWorkerWarning: false,
        countWarnings: false,
        isChecking: false,
      },
      { autoBind: true },
    )
  }

  getOrderTaskWarnings(orderTaskId: number): OrderTaskWarnings {
    const known = this.orderTaskWarnings.find((one) => one.orderTaskId === orderTaskId)
    if (known) return known
    const made = new OrderTaskWarnings(orderTaskId)
    this.orderTaskWarnings.push(made)
    return made
  }

  private countOf(code: SiteDiaryWarningCode): number {
    return this.orderTaskWarnings.reduce((total, one) => total + one.getWarningCount([code]), 0)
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

  /** For screens, which may not add to the list while they draw. */
  getWorkerWarning(orderTaskId: number, workerId: number): string | undefined {
    return this.orderTaskWarnings
      .find((one) => one.orderTaskId === orderTaskId)
      ?.getWorkerOverlappingWarning(workerId)
  }

  countWarnings(orderTaskId: number, codes: readonly SiteDiaryWarningCode[]): number {
    return this.orderTaskWarnings.find((one) => one.orderTaskId === orderTaskId)?.getWarningCount(codes) ?? 0
  }

  /** Whether the server is being asked about a worker, or about anybody. */
  isChecking(orderTaskId: number, workerId?: number): boolean {
    const checks = this.orderTaskWarnings.find((one) => one.orderTaskId === orderTaskId)?.checks
    return !!checks && (workerId === undefined ? checks.size > 0 : checks.has(workerId))
  }

  /** With the diary. Answers about it that are still to come reach nobody. */
  clearAllOrderTaskWarnings(): void {
    this.orderTaskWarnings = []
  }
}

export const OrderTaskWarningsStore = new OrderTaskWarningsStoreClass()
onSessionEnd(OrderTaskWarningsStore.clearAllOrderTaskWarnings)
