import { DateTime } from 'luxon'
import { makeAutoObservable, observableRef, observableShallow } from 'mobx'
import type { AdditionalQuestions } from '#/forms/additional/questionsSetting'
import { fetchDefaultActivity, fetchSystemBreakActivity } from '#/timesheets/creation/defaultActivity'
import { onSessionEnd } from '#/util/sessionEnd'
import { utcOffsetOf } from '#/util/typedTimes'
import type { DiaryOrder } from './diaryRecords'
import { formatDurationHours } from './diaryTime'
import type { OrderStore } from './OrderStore'
import type { DiaryActivity, Named } from './TimeBlock'

export interface DiarySignature {
  supervisorName: string | null
  supervisorSignature: string | null
  clientName: string | null
  clientSignature: string | null
}

export interface SiteDiarySummary {
  /** As the route has it: of the draft, or of the diary at the server. */
  id: string | null
  client: Named | null
  project: (Named & { hasWorkItemCodes: boolean }) | null
  order: DiaryOrder | null
  /** Its midnight on the device. */
  date: DateTime | null
  /** With an offset, as the server has told of the day: its offset is that of the site. */
  timeAtSite: string | null
  /** Chosen by hand. */
  weather: string | null
  signature: DiarySignature | null
}

const emptySummary: SiteDiarySummary = {
  id: null,
  client: null,
  project: null,
  order: null,
  date: null,
  timeAtSite: null,
  weather: null,
  signature: null,
}

export const timeModifierFromPayable = (isPayable: boolean | null): number => (isPayable ? 1 : -1)

interface FoundActivity {
  activityId: number | string
  name: string
  isPayable: boolean | null
}

export const toDiaryActivity = ({ activityId, name, isPayable }: FoundActivity): DiaryActivity => ({
  id: Number(activityId),
  name,
  timeModifier: timeModifierFromPayable(isPayable),
})

/** The one order-based diary that is open. */
export class SiteDiaryStoreClass {
  /** At the server. */
  siteDiaryDBId: number | null = null
  siteDiarySummary: SiteDiarySummary = emptySummary
  orders: OrderStore[] = []
  additionalQuestions: AdditionalQuestions | null = null
  /** Of new work. */
  defaultActivity: DiaryActivity | null = null
  breakActivity: DiaryActivity | null = null

  constructor() {
    makeAutoObservable(
      this,
      {
        siteDiarySummary: observableRef,
        orders: observableShallow,
        additionalQuestions: false,
        defaultActivity: false,
        breakActivity: false,
      },
      { autoBind: true },
    )
  }

  setSummary(changes: Partial<SiteDiarySummary>): void {
    this.siteDiarySummary = { ...this.siteDiarySummary, ...changes }
  }

  setOrders(orders: OrderStore[]): void {
    this.orders = orders
  }

  updateSiteDiaryDBId(id: number | null): void {
    this.siteDiaryDBId = id
  }

  get selectedOrderStore(): OrderStore | undefined {
    const id = this.siteDiarySummary.order?.id
    return id ? this.orders.find(({ order }) => order.id === id) : undefined
  }

  /** "YYYY-MM-DD"; today without a diary. */
  get dateText(): string {
    return (this.siteDiarySummary.date ?? DateTime.now()).toISODate()!
  }

  /** In minutes, of the diary's times: the clocks may have changed since that day, and the device may be elsewhere. */
  get utcOffset(): number {
    const { date, timeAtSite } = this.siteDiarySummary
    if (timeAtSite) return utcOffsetOf(timeAtSite)
    return (date ?? DateTime.now()).set({ hour: 12 }).offset
  }

  get dateIsInFuture(): boolean {
    const { date } = this.siteDiarySummary
    return !!date && date > DateTime.now()
  }

  get totalTime(): string | null {
    const minutes = this.orders.reduce((total, order) => total + order.totalTime, 0)
    return minutes ? formatDurationHours(minutes) : null
  }

  /** Only the day that was chosen stays, for the next diary. */
  clearNonEssentialProperties(): void {
    this.siteDiarySummary = { ...emptySummary, date: this.siteDiarySummary.date }
    this.siteDiaryDBId = null
    this.orders = []
    this.additionalQuestions = null
  }

  setAdditionalQuestions(questions: AdditionalQuestions | null): void {
    this.additionalQuestions = questions
  }

  async setDefaultActivity(): Promise<void> {
    const activity = await fetchDefaultActivity()
    this.takeActivities({ defaultActivity: toDiaryActivity(activity) })
  }

  async setBreakActivity(): Promise<void> {
    const activity = await fetchSystemBreakActivity()
    this.takeActivities({ breakActivity: toDiaryActivity(activity) })
  }

  takeActivities(activities: Partial<Pick<this, 'defaultActivity' | 'breakActivity'>>): void {
    Object.assign(this, activities)
  }

  clear(): void {
    this.clearNonEssentialProperties()
    this.siteDiarySummary = emptySummary
    this.takeActivities({ defaultActivity: null, breakActivity: null })
  }
}

export const SiteDiaryStore = new SiteDiaryStoreClass()
onSessionEnd(SiteDiaryStore.clear)
