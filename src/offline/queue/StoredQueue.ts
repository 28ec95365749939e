import { host } from '../host'
import { sessionOwner } from '../sessionOwner'
import { storageService } from '../storageService'
import type { ChangeState, QueuedChange } from './queuedChange'
import { type ChangeRef, contextOf, stateOf } from './running'

type Stored<Change> = Change & { state: ChangeState }

const unfinished: readonly ChangeState[] = ['pending', 'syncing', 'failed']

const WRITE_AGAIN_MS = 10_000

/** One queue as it lies on the device. */
export class StoredQueue<Change extends QueuedChange> {
  /** What this run has read or written; whatever else lies there is left alone. */
  private readonly known = new Set<string>()
  private latest: readonly Stored<Change>[] = []
  private saved: readonly Stored<Change>[] = []
  private writing: Promise<void> | undefined
  private again: ReturnType<typeof setTimeout> | undefined

  constructor(private readonly key: 'offline.queue' | 'offline.graphQueue') {}

  /**
   * The stored changes that this run does not know yet. Those of a worker who left the device to somebody else stay where
   * they are, and so do those that can't be used.
   */
  async read(): Promise<Change[]> {
    const stored = await storageService.getItem(this.key).catch((error: unknown) => {
      console.error(`[gt]: Unable to read ${this.key}:`, error)
    })
    const worker = await storageService.getItem('session_owner').catch(() => null)
    const isAnothers = ({ owner }: Change) =>
      !!worker && !!owner && sessionOwner(owner.tenantId, owner.userId) !== worker
    return toList<Stored<Change>>(stored).flatMap((entry) => {
      const { state: _state, ...change } = entry
      if (this.known.has(entry.queueId) || isAnothers(entry)) return []
      this.known.add(entry.queueId)
      return [change as unknown as Change]
    })
  }

  /** Keeps the queue as it is now. Called after every event; writes only what is new. */
  save(changes: readonly ChangeRef<Change>[]): void {
    this.latest = changes
      .filter((change) => unfinished.includes(stateOf(change)))
      .map((change) => ({ ...contextOf(change), state: stateOf(change) }))
    this.latest.forEach(({ queueId }) => this.known.add(queueId))
    this.bringUpToDate()
  }

  /** Whether everything said until now lies on the device; false when it can't be written. */
  async written(): Promise<boolean> {
    // The event that leads here is still being handled.
    await Promise.resolve()
    while (this.writing) await this.writing
    // There may be room by now.
    await this.bringUpToDate(true)
    // What has changed meanwhile is on its way.
    while (this.writing) await this.writing
    return this.isSaved()
  }

  /** Another tab has gone on with it. */
  forget(): void {
    this.known.clear()
    this.latest = this.saved = []
  }

  /** Leaves a change where it lies, for a later session of its owner. */
  leave(queueId: string): void {
    this.known.delete(queueId)
  }

  /** Without anything to write, `write` would be over before it counts as begun. */
  private bringUpToDate(isAgain = false): Promise<void> | undefined {
    if (!this.isSaved()) this.writing ??= this.write(isAgain)
    return this.writing
  }

  private async write(isAgain: boolean): Promise<void> {
    try {
      while (!this.isSaved()) {
        let { latest } = this
        await storageService.changeItem(this.key, (stored) => {
          latest = this.latest
          return [...toList(stored).filter((entry) => !this.known.has(entry?.queueId)), ...latest]
        })
        this.saved = latest
      }
    } catch (error) {
      console.error(`[gt]: Unable to write ${this.key}:`, error)
      if (!isAgain) host.notKept(this.latest.some(({ unanswered }) => unanswered))
      // The worker may make room.
      clearTimeout(this.again)
      this.again = setTimeout(() => this.bringUpToDate(true), WRITE_AGAIN_MS)
    } finally {
      this.writing = undefined
    }
  }

  private isSaved(): boolean {
    const { latest, saved } = this
    const isWritten = (a: Stored<Change>, b: Stored<Change> | undefined) =>
      !!b && Object.keys(a).length === Object.keys(b).length && sameFields(a, b)
    return latest.length === saved.length && latest.every((change, i) => isWritten(change, saved[i]))
  }
}

const toList = <Entry extends { queueId: string }>(stored: unknown): Entry[] =>
  Array.isArray(stored) ? stored : []

const sameFields = (a: object, b: object) =>
  Object.entries(a).every(([name, value]) => value === (b as Record<string, unknown>)[name])
