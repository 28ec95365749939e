import { DateTime } from 'luxon'
import { makeAutoObservable, observableRef } from 'mobx'
import type { AdditionalQuestions } from '#/forms/additional/questionsSetting'
import { fetchDefaultActivity, fetchSystemBreakActivity } from '#/timesheets/creation/defaultActivity'
import { onSessionEnd } from '#/util/sessionEnd'
import type { DiaryEditing } from '../editing/DiaryEditing'
import { siteOffset, type Diary, type DiaryDay } from './Diary'
import type { DiaryOrder } from './diaryRecords'
import { formatDurationHours } from './diaryTime'
import { OrderStore } from './OrderStore'
import type { DiaryActivity } from './TimeBlock'

export interface SiteDiarySummary extends Nullable<Diary['summary']> {
  /** As the route has it: of the draft, or of the diary at the server. Null once it is closed. */
  id: string | null
  order: DiaryOrder | null
  /** Its midnight on the device; without a diary the day that was chosen in the list. */
  date: DateTime | null
}
type Nullable<Fields> = { [Name in keyof Fields]: Fields[Name] | null }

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

/** Reads and writes the one order-based diary that is open. */
export class SiteDiaryStoreClass {
  /** Stays for pages that slide out when it is closed. */
  open: DiaryEditing | null = null
  selectedOrderStore: OrderStore | undefined = undefined
  private isClosed = false
  private date: DateTime | null = null

  constructor() {
    makeAutoObservable<this, 'date'>(
      this,
      {
        open: observableRef,
        selectedOrderStore: observableRef,
        date: observableRef,
      },
      { autoBind: true },
    )
  }

  show(open: DiaryEditing): void {
    this.open = open
    this.selectedOrderStore = new OrderStore(open)
    this.isClosed = false
    this.date = DateTime.fromISO(open.diary.date)
  }

  get siteDiarySummary(): SiteDiarySummary {
    const { date, open } = this
    const nothing = { client: null, project: null, timeAtSite: null, weather: null, signature: null }
    const summary = open ? { ...open.diary.summary, order: open.diary.order } : { ...nothing, order: null }
    return { ...summary, id: open && !this.isClosed ? open.id : null, date }
  }

  /** `id`: null closes the diary. */
  setSummary({ id, date, ...changes }: Partial<Diary['summary']> & { id?: null; date?: DateTime }): void {
    if (id === null) this.isClosed = true
    if (date) this.date = date
    if (Object.keys(changes).length > 0)
      this.open?.change(({ summary }) => ({ summary: { ...summary, ...changes } }))
  }

  /** At the server. */
  get siteDiaryDBId(): number | null {
    return this.open?.diary.siteDiaryDBId ?? null
  }

  updateSiteDiaryDBId(siteDiaryDBId: number | null): void {
    this.open?.change(() => ({ siteDiaryDBId }))
  }

  get additionalQuestions(): AdditionalQuestions | null {
    return this.open?.diary.additionalQuestions ?? null
  }

  setAdditionalQuestions(additionalQuestions: AdditionalQuestions | null): void {
    this.open?.change(() => ({ additionalQuestions }))
  }

  /** Of new work. */
  get defaultActivity(): DiaryActivity | null {
    return this.day.defaultActivity
  }

  get breakActivity(): DiaryActivity | null {
    return this.day.breakActivity
  }

  /** What its times are read by. */
  get day(): DiaryDay {
    return this.open?.diary ?? { date: this.dateText, defaultActivity: null, breakActivity: null }
  }

  /** "YYYY-MM-DD"; today without a diary. */
  get dateText(): string {
    return (this.date ?? DateTime.now()).toISODate()!
  }

  get utcOffset(): number {
    return siteOffset(this.open?.diary ?? { date: this.dateText, summary: { timeAtSite: null } })
  }

  get dateIsInFuture(): boolean {
    return !!this.date && this.date > DateTime.now()
  }

  get totalTime(): string | null {
    const minutes = this.selectedOrderStore?.totalTime
    return minutes ? formatDurationHours(minutes) : null
  }

  /** Only the day that was chosen stays, for the next diary. */
  clearNonEssentialProperties(): void {
    this.open = null
    this.selectedOrderStore = undefined
  }

  /** Gives it as well, for a diary that is still to be opened. */
  async setDefaultActivity(): Promise<DiaryActivity> {
    const defaultActivity = toDiaryActivity(await fetchDefaultActivity())
    this.open?.change(() => ({ defaultActivity }))
    return defaultActivity
  }

  async setBreakActivity(): Promise<DiaryActivity> {
    const breakActivity = toDiaryActivity(await fetchSystemBreakActivity())
    this.open?.change(() => ({ breakActivity }))
    return breakActivity
  }

  clear(): void {
    this.clearNonEssentialProperties()
    this.date = null
  }
}

export const SiteDiaryStore = new SiteDiaryStoreClass()
onSessionEnd(SiteDiaryStore.clear)
