import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { SupervisorAllocation } from '#/data/queryapi/records'
import { isServerId } from '#/offline/isServerId'
import { plainCopy } from '#/offline/plainCopy'
import { SiteDiaryProgressStore as drafts } from '#/offline/progressStores'
import { isSame } from '#/state/edits'
import { allBlocks, type Diary, type OpenDiary } from '../models/Diary'
import { tellDiary } from '../models/diaryInput'
import { formatDurationHours } from '../models/diaryTime'
import { joinDiaries } from '../models/joinDiaries'
import { withKnownFiles } from '../models/knownFiles'
import { OrderStore } from '../models/OrderStore'
import { joinWorkers } from './workersHours'

/** A diary with all that tells its user's own work from that of others. */
export interface EditedDiary {
  diary: Diary
  /** As the server had it when its user began, or as it was planned. */
  before: Diary
  /** What they had made of it each time that it went out without an answer. */
  sent: readonly Diary[]
}

interface OnDevice {
  /** The id of its draft, where a new diary is joined with what somebody else has signed meanwhile. */
  draft?: string
  /** The device has it already, or there is nothing of its user's own in it. */
  isKept?: boolean
}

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
export class DiaryEditing implements OpenDiary {
  /** As its user has made it. */
  own: Diary
  before: Diary
  sent: readonly Diary[]
  /** Under which it lies on the device. */
  readonly draft: string
  /** All of its user's own work that the device has. */
  private kept: Pick<DiaryEditing, 'own' | 'sent'> | null = null

  constructor(
    /** As the route has it: of the draft, or of the diary at the server. */
    readonly id: string,
    { diary, before, sent }: EditedDiary,
    { draft = id, isKept = false }: OnDevice = {},
  ) {
    this.own = diary
    this.before = before
    this.sent = sent
    this.draft = draft
    if (isKept) this.noteKept()
    makeAutoObservable<this, 'kept' | 'isKept'>(
      this,
      {
        id: false,
        draft: false,
        own: observableRef,
        before: observableRef,
        sent: observableRef,
        kept: false,
        isKept: false,
      },
      { autoBind: true },
    )
  }

  get signedId(): number | null {
    if (isServerId(this.id)) return Number(this.id)
    return this.before.isPlan ? null : this.before.siteDiaryDBId
  }

  /** A new diary is a draft until its user signs it, whoever was quicker. */
  get isDraft(): boolean {
    return !isServerId(this.draft)
  }

  /** What its user has changed of an approved diary can't count: it waits on the device, in case that is taken back. */
  get diary(): Diary {
    const isApproved =
      this.signedId &&
      this.before.orderTasks.flatMap(allBlocks).some(({ timesheet }) => timesheet?.isApproved)
    return isApproved ? this.before : this.own
  }

  change(how: (diary: Diary) => Partial<Diary>): void {
    this.own = { ...this.own, ...how(this.own) }
  }

  /** Whether its user has changed what the server has. */
  get hasEdit(): boolean {
    return isChanged(this.diary, this.before)
  }

  private noteKept(): void {
    const { own, sent } = this
    this.kept = { own, sent }
  }

  private get isKept(): boolean {
    return this.kept?.own === this.own && this.kept.sent === this.sent
  }

  /** What others have written changes nothing of what the device has to keep. */
  takeUpOthers(how: () => void): void {
    const { isKept } = this
    how()
    if (isKept) this.noteKept()
  }

  /** Gives, in words, what others have made of the things that were changed here as well. */
  takeUp(answer: Diary): string[] {
    const { before, sent, own } = this
    const newest = withKnownFiles(answer, [own, ...sent])
    const { diary, known, contested } = joinDiaries({ before, sent, own, newest })
    const join = (one: Diary, tries: readonly Diary[]) =>
      joinDiaries({ before, sent: tries, own: one, newest: known }).diary
    this.takeUpOthers(() => {
      this.own = withCachedTimes(own, diary, (one) => join(one, sent))
      this.before = known
      // What is still on its way says as little about the work of others.
      this.sent = sent.map((version) => join(version, [version]))
    })
    return contested
  }

  takeUpWorkers(allocations: readonly SupervisorAllocation[]): void {
    const join = (diary: Diary) => joinWorkers(diary, allocations)
    this.takeUpOthers(() => {
      this.own = withCachedTimes(this.own, join(this.own), join)
      this.before = join(this.before)
    })
  }

  /** It goes out, and nobody knows whether the answer will come. Gives what takes that back. */
  noteSent(): () => void {
    const { sent, own } = this
    const isNew = (one: Diary) => !isSame(tellDiary(one), tellDiary(own))
    // The signatures are drawn anew.
    const version = { ...own, summary: { ...own.summary, signature: null }, typed: {} }
    this.sent = [version, ...sent.filter(isNew)]
    return () => runInAction(() => (this.sent = sent))
  }

  /** As another tab has left it, unless something was changed in this one. */
  follow({ diary, before, sent }: EditedDiary): void {
    if (!this.isKept) return
    Object.assign(this, { own: diary, before, sent })
    this.noteKept()
  }

  /** Another tab has signed it, or given it up: what the device had is nobody's change any more. */
  settle(): void {
    if (!this.kept) return
    const { own, sent } = this.kept
    this.takeUpOthers(() => {
      this.before = { ...own, siteDiaryDBId: this.signedId }
      this.sent = this.sent.filter((version) => !sent.includes(version))
    })
  }

  /** In memory it is kept at once, so nobody has to wait for the device. Tells whether the device has it: not when it is full. */
  async keep(): Promise<boolean> {
    if (this.isKept) return true
    const { draft, own, before, sent } = this
    try {
      const isOwn = isChanged(own, before) || sent.length > 0 || Object.keys(own.typed ?? {}).length > 0
      // Nothing in it is its user's own any more: the server's is what they want to see the next time.
      if (isServerId(this.id) && !isOwn) await (drafts.get(draft) && drafts.remove(draft))
      else await drafts.update(draft, this.record)
      this.kept = { own, sent }
      return true
    } catch (error) {
      console.error('[gt]: The site diary was not kept:', error)
      return false
    }
  }

  private get record() {
    const { draft: id, own, before, sent } = this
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
