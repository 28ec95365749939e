import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { SupervisorAllocation } from '#/data/queryapi/records'
import { isServerId } from '#/offline/isServerId'
import { plainCopy } from '#/offline/plainCopy'
import { SiteDiaryProgressStore as drafts } from '#/offline/progressStores'
import { isSame } from '#/state/edits'
import type { Diary, OpenDiary } from '../models/Diary'
import { tellDiary } from '../models/diaryInput'
import { formatDurationHours } from '../models/diaryTime'
import { joinDiaries } from '../models/joinDiaries'
import { withKnownFiles } from '../models/knownFiles'
import { OrderStore } from '../models/OrderStore'
import { joinWorkers } from './workersHours'

/** A diary with all that tells its user's own work from that of others. */
export interface EditedDiary {
  diary: Diary
  /** As the server had it when its user began, or as it was first made for them; null of an older draft. */
  before: Diary | null
  /** What they had made of it each time that it went out without an answer. */
  sent: readonly Diary[]
}

/**
 * One visit to a diary. Each change is drawn at once, and `keep` brings it to the device; what others have changed meanwhile
 * is taken up, and joined with it.
 */
export class DiaryEditing implements OpenDiary {
  diary: Diary
  before: Diary | null
  sent: readonly Diary[]
  /** All of its user's own work that the device has. */
  private kept: Pick<EditedDiary, 'diary' | 'sent'> | null = null

  constructor(
    /** As the route has it: of the draft, or of the diary at the server. */
    readonly id: string,
    edited: EditedDiary,
    isNew = true,
  ) {
    this.diary = edited.diary
    this.before = edited.before
    this.sent = edited.sent
    if (!isNew) this.noteKept()
    makeAutoObservable<this, 'kept' | 'isKept'>(
      this,
      {
        id: false,
        diary: observableRef,
        before: observableRef,
        sent: observableRef,
        kept: false,
        isKept: false,
      },
      { autoBind: true },
    )
  }

  change(how: (diary: Diary) => Partial<Diary>): void {
    this.diary = { ...this.diary, ...how(this.diary) }
  }

  /** Whether its user has changed what the server has. */
  get hasEdit(): boolean {
    return !this.before || !isSame(tellDiary(this.diary), tellDiary(this.before))
  }

  private noteKept(): void {
    const { diary, sent } = this
    this.kept = { diary, sent }
  }

  private get isKept(): boolean {
    return this.kept?.diary === this.diary && this.kept.sent === this.sent
  }

  /** What others have written changes nothing of what the device has to keep. */
  private takeUpOthers(how: () => void): void {
    const { isKept } = this
    how()
    if (isKept) this.noteKept()
  }

  /** Gives, in words, what others have made of the things that were changed here as well. */
  takeUp(answer: Diary): string[] {
    const { before, sent, diary: own } = this
    const newest = withKnownFiles(answer, [own, ...sent])
    const join = (diary: Diary, tries: readonly Diary[]) =>
      joinDiaries({ before, sent: tries, own: diary, newest })
    const { diary, contested } = join(own, sent)
    this.takeUpOthers(() => {
      this.diary = diary
      this.before = newest
      // What is still on its way says as little about the work of others.
      this.sent = sent.map((version) => join(version, [version]).diary)
    })
    return contested
  }

  takeUpWorkers(allocations: readonly SupervisorAllocation[]): void {
    this.takeUpOthers(() => (this.diary = joinWorkers(this.diary, allocations)))
  }

  /** It goes out, and nobody knows whether the answer will come. Gives what takes that back. */
  noteSent(): () => void {
    const { sent, diary } = this
    const isNew = (one: Diary) => !isSame(tellDiary(one), tellDiary(diary))
    // The signatures are drawn anew.
    const version = { ...diary, summary: { ...diary.summary, signature: null }, typed: {} }
    this.sent = [version, ...sent.filter(isNew)]
    return () => runInAction(() => (this.sent = sent))
  }

  /** As another tab has left it, unless something was changed in this one. */
  follow(edited: EditedDiary): void {
    if (!this.isKept) return
    Object.assign(this, edited)
    this.noteKept()
  }

  /**
   * In memory it is kept at once, so nobody has to wait for the device. Tells whether the device has it: not when it is full,
   * or when the draft is gone, as after it was signed in another tab.
   */
  async keep(): Promise<boolean> {
    const { id, diary, sent } = this
    if (!isServerId(id) && this.kept && !drafts.get(id)) return false
    if (this.isKept) return true
    this.noteKept()
    try {
      const isOwn = this.hasEdit || sent.length > 0 || Object.keys(diary.typed ?? {}).length > 0
      // Nothing in it is its user's own any more: the server's is what they want to see the next time.
      if (isServerId(id) && !isOwn) await (drafts.get(id) && drafts.remove(id))
      else await drafts.update(id, this.record)
      return true
    } catch (error) {
      console.error('[gt]: The site diary was not kept:', error)
      return false
    }
  }

  private get record() {
    const { id, diary, before, sent } = this
    const { totalTime, earliestShift, latestShift, orderTasks } = new OrderStore(this)
    const { project } = diary.summary
    const item = {
      ...diary,
      id,
      summary: { ...diary.summary, id, order: diary.order },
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
