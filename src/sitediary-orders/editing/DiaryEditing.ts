import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { SupervisorAllocation } from '#/data/queryapi/records'
import { isServerId } from '#/offline/isServerId'
import { plainCopy } from '#/offline/plainCopy'
import { SiteDiaryProgressStore as drafts } from '#/offline/progressStores'
import { isSame } from '#/state/edits'
import { allBlocks, type Diary } from '../models/Diary'
import { tellDiary } from '../models/diaryInput'
import { formatDurationHours } from '../models/diaryTime'
import { joinDiaries } from './joinDiaries'
import type { EditedDiary } from './joinList'
import { OrderStore } from '../models/OrderStore'
import { joinWorkers } from './joinWorkers'

const isChanged = (diary: Diary, before: Diary) => !isSame(tellDiary(diary), tellDiary(before))

/** The times to which its user may go back are changed in the same way. */
const withCachedTimes = (own: Diary, changed: Diary, change: (diary: Diary) => Diary): Diary => {
  const { cachedTimeBlocks: orderTasks } = own
  return orderTasks ? { ...changed, cachedTimeBlocks: change({ ...own, orderTasks }).orderTasks } : changed
}

/**
 * One visit to a diary. Each change is drawn at once, and `keep` brings it to the device; what others have changed meanwhile
 * is taken up, and joined with it.
 */
export class DiaryEditing {
  /** As the device has it. */
  private kept: EditedDiary | null
  private keeping = Promise.resolve(true)

  constructor(
    /** As the route has it: of the draft, or of the diary at the server. */
    readonly id: string,
    private edited: EditedDiary,
    /** The draft from which it was read: that of a new diary also where somebody else has signed the day meanwhile. */
    private readonly source?: string,
  ) {
    this.kept = source ? edited : null
    makeAutoObservable<this, 'source' | 'edited' | 'kept' | 'keeping' | 'isKept'>(
      this,
      { id: false, source: false, edited: observableRef, kept: false, keeping: false, isKept: false },
      { autoBind: true },
    )
  }

  /** Under which it lies on the device: once the draft that it was read from is gone, all tabs keep it under its own id. */
  get draft(): string {
    return this.source && drafts.get(this.source) ? this.source : this.id
  }

  get own(): Diary {
    return this.edited.own
  }

  get before(): Diary {
    return this.edited.before
  }

  get signedId(): number | null {
    return isServerId(this.id) ? Number(this.id) : this.before.siteDiaryDBId
  }

  /** A new diary is a draft until its user signs it, whoever was quicker. */
  get isDraft(): boolean {
    return !isServerId(this.draft)
  }

  /** What its user has changed of an approved diary can't count: it waits on the device, in case that is taken back. */
  get diary(): Diary {
    const isApproved = this.signedId && allBlocks(this.before).some(({ timesheet }) => timesheet?.isApproved)
    return isApproved ? this.before : this.own
  }

  change(how: (diary: Diary) => Partial<Diary>): void {
    this.edited = { ...this.edited, own: { ...this.own, ...how(this.own) } }
  }

  /** Whether its user has changed what the server has. */
  get hasEdit(): boolean {
    return isChanged(this.diary, this.before)
  }

  private get isKept(): boolean {
    return this.edited === this.kept
  }

  /** What others have written changes nothing of what the device has to keep. */
  private takeUpOthers(joined: Partial<EditedDiary>): void {
    const { isKept } = this
    this.edited = { ...this.edited, ...joined }
    if (isKept) this.kept = this.edited
  }

  /** Gives, in words, what others have made of the things that were changed here as well. */
  takeUp(newest: Diary): string[] {
    const { own, before, sent } = this.edited
    const { diary, known, contested } = joinDiaries({ own, before, sent, newest })
    const join = (one: Diary, tries = sent) =>
      joinDiaries({ own: one, before, sent: tries, newest: known }).diary
    this.takeUpOthers({
      own: withCachedTimes(own, diary, join),
      before: known,
      // What is still on its way says as little about the work of others.
      sent: sent.map((version) => join(version, [version])),
    })
    return contested
  }

  takeUpWorkers(allocations: readonly SupervisorAllocation[]): void {
    const join = (diary: Diary) => joinWorkers(diary, allocations)
    const { own, before } = this
    this.takeUpOthers({ own: withCachedTimes(own, join(own), join), before: join(before) })
  }

  /** It goes out, and nobody knows whether the answer will come. Gives what takes that back. */
  noteSent(): () => void {
    const { sent, own } = this.edited
    const isNew = (one: Diary) => !isSame(tellDiary(one), tellDiary(own))
    // The signatures are drawn anew.
    const version = { ...own, summary: { ...own.summary, signature: null }, typed: {} }
    this.edited = { ...this.edited, sent: [version, ...sent.filter(isNew)] }
    return () => runInAction(() => (this.edited = { ...this.edited, sent }))
  }

  /** As another tab has left it, unless something was changed in this one. */
  follow(edited: EditedDiary): void {
    if (this.isKept) this.edited = this.kept = edited
  }

  /** Another tab has signed it, or given it up: what the device had is nobody's change any more. */
  settle(): void {
    if (!this.kept) return
    const { own, sent } = this.kept
    this.takeUpOthers({
      before: { ...own, siteDiaryDBId: this.signedId },
      sent: this.edited.sent.filter((version) => !sent.includes(version)),
    })
  }

  /** In memory it is kept at once, so nobody has to wait for the device. Tells whether the device has it: not when it is full. */
  keep(): Promise<boolean> {
    if (!this.isKept) this.keeping = this.write()
    return this.keeping
  }

  private async write(): Promise<boolean> {
    const { draft, edited, kept } = this
    const { own, before, sent } = edited
    // Others may write while it is on its way.
    this.kept = edited
    try {
      const isOwn = isChanged(own, before) || sent.length > 0 || Object.keys(own.typed ?? {}).length > 0
      // Nothing in it is its user's own any more: the server's is what they want to see the next time.
      if (isServerId(this.id) && !isOwn) await (drafts.get(draft) && drafts.remove(draft))
      else await drafts.update(draft, this.record)
      return true
    } catch (error) {
      console.error('[gt]: The site diary was not kept:', error)
      this.kept = kept
      return false
    }
  }

  private get record() {
    const { draft: id, edited } = this
    const { own, before, sent } = edited
    const { totalTime, earliestShift, latestShift, orderTasks } = new OrderStore(this)
    const { project } = own.summary
    const item = {
      ...own,
      id,
      summary: { ...own.summary, id, order: own.order },
      // What the list shows.
      totalTime: totalTime ? formatDurationHours(totalTime) : null,
      totalWorkers: orderTasks.reduce((total, { timeBlocks }) => total + timeBlocks.length, 0),
      earliestShift,
      latestShift,
      before,
      sent,
    }
    return { id: project?.id ?? 0, title: project?.name ?? '', item: plainCopy(item) }
  }
}

/** What `keep` has written. */
export type DiaryRecord = DiaryEditing['record']['item']
