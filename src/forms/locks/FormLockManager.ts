import { DateTime } from 'luxon'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { createLock, refreshLock, unlock, type FormResultLock } from '#/data/queryapi/writes/formLocks'
import { t } from '#/foundation/texts/translator'
import { askAtNextChance } from '#/offline/nextChance'
import { OfflineStore } from '#/offline/OfflineStore'
import { NoAnswer } from '#/offline/queue/outcome'
import { RouteStore } from '#/state/navigation/RouteStore'
import { MessageService, type BannerMessageHandle } from '#/util/MessageService'
import { oneByOne } from '#/util/oneByOne'
import { serverNow } from '#/util/serverTime'
import { onSessionEnd } from '#/util/sessionEnd'

enum FormLockState {
  NoLock = 'NoLock',
  Regular = 'Regular',
  Warning = 'Warning',
  TimeUp = 'Timeup',
}

/** What a lock is on, to find back to it. */
interface LockedFormResult {
  id: number
  form: { id: number; title?: string }
  /** The step of the navigation that opened the page: the same result may be opened again while the page slides out. */
  visit: number
}

/** "unanswered": nobody has said no. The user goes on, and it is asked for again as long as they do. */
type LockOutcome = 'held' | 'refused' | 'unanswered'

const REFRESH_MS = 20_000
const CHECK_MS = 1000
const KICKOUT_MS = 5 * 60_000
const WARNING_MS = 60_000

const isOver = ({ expired_time }: FormResultLock) =>
  DateTime.fromISO(expired_time, { zone: 'utc' }).toMillis() <= serverNow()

/**
 * Holds the lock on the one form result that the user edits, and puts them out when they have changed nothing for some
 * minutes. They leave by the page's own way back, which keeps their answers. A lock that can't be refreshed ends nothing:
 * only the server's word that somebody else has the result does.
 */
class FormLockManagerClass {
  /** Brings all of the visit's work to the server or into the queue: until then the lock stays. */
  private bringAll: (() => Promise<void>) | undefined
  private stopAsking: (() => void) | undefined
  currentUsersLock: FormResultLock | null = null
  kickoutTime: number | null = null
  /** What is being edited, also while its lock is still on the way. */
  formResult: LockedFormResult | null = null
  private onGap: (() => void) | undefined
  private keepLockActiveInterval: ReturnType<typeof setInterval> | undefined
  private currentLockKickOutTimer: ReturnType<typeof setInterval> | undefined
  private lockExpiryWarning: BannerMessageHandle | null = null
  /** What is given back late must not take the next lock with it. */
  private inTurn = oneByOne()

  /** `onGap`: for a while others could take the result. */
  async createCurrentUsersLock(formResult: LockedFormResult, onGap?: () => void): Promise<LockOutcome> {
    const { id } = formResult
    this.edit(formResult, onGap)
    return this.inTurn(async () => {
      if (this.formResult?.id !== id || this.currentUsersLock) return 'held'
      const { lock, isRefused } = await createLock(id)
      if (!lock && !isRefused) this.askAgain(formResult)
      if (!lock) return isRefused ? 'refused' : 'unanswered'
      if (this.formResult?.id === id) this.hold(lock)
      else await unlock(id)
      return 'held'
    })
  }

  /** The page of a visit says how its work gets home. */
  onLeave(visit: number, bringAll: () => Promise<void>): void {
    if (this.formResult?.visit === visit) this.bringAll = bringAll
  }

  /** Whoever gets it late, or not at all, looks at what others have written. */
  private askAgain(formResult: LockedFormResult): void {
    const { id } = formResult
    this.stopAsking?.()
    this.stopAsking = askAtNextChance(() =>
      this.inTurn(async () => {
        if (this.formResult !== formResult || this.currentUsersLock) return
        const { lock, isRefused } = await createLock(id)
        if (!lock && !isRefused) throw new NoAnswer('Nobody has said whose the form is')
        if (this.formResult !== formResult) return void (lock && (await unlock(id)))
        if (lock) this.hold(lock)
        this.onGap?.()
      }),
    )
  }

  /** The user's own lock, from another device or an earlier visit. */
  async adopt(lock: FormResultLock, formResult: LockedFormResult, onGap?: () => void): Promise<void> {
    this.edit(formResult, onGap)
    this.hold(lock)
    await this.refreshCurrentUsersLock()
  }

  async refreshCurrentUsersLock(): Promise<FormResultLock | null> {
    const { currentUsersLock: held, onGap } = this
    if (!held || OfflineStore.isOffline) return held
    return this.inTurn(async () => {
      if (this.currentUsersLock !== held) return this.currentUsersLock
      let answer = isOver(held) ? undefined : await refreshLock(held.form_result_id)
      // One that has run out is taken anew, if nobody else was faster.
      const wasFree = !answer || answer.isRefused
      if (!answer || wasFree) answer = await createLock(held.form_result_id)
      const { lock, isRefused } = answer
      if (this.currentUsersLock !== held) return this.currentUsersLock
      if (lock) this.currentUsersLock = lock
      else if (isRefused) this.forget()
      if (wasFree && (lock || isRefused)) onGap?.()
      return this.currentUsersLock
    })
  }

  async removeCurrentUsersLock(bringAll?: () => Promise<void>): Promise<void> {
    const held = this.currentUsersLock
    if (!held) return
    this.currentUsersLock = null
    const id = held.form_result_id
    if (bringAll) {
      const refreshing = setInterval(() => void refreshLock(id), REFRESH_MS)
      await bringAll().finally(() => clearInterval(refreshing))
      // The user has opened it again meanwhile.
      if (this.formResult?.id === id) return
    }
    // Without a connection it ends by itself.
    if (!OfflineStore.isOffline) await this.inTurn(() => unlock(id))
  }

  getCurrentUsersLockState(): FormLockState {
    if (this.kickoutTime === null) return FormLockState.NoLock
    const left = this.kickoutTime - Date.now()
    if (left <= 0) return FormLockState.TimeUp
    return left <= WARNING_MS ? FormLockState.Warning : FormLockState.Regular
  }

  setCurrentLockKickOutTimer(): void {
    this.removeWarning()
    this.kickoutTime = Date.now() + KICKOUT_MS
    clearInterval(this.currentLockKickOutTimer)
    this.currentLockKickOutTimer = setInterval(() => this.checkKickout(), CHECK_MS)
  }

  /** The user has done something. */
  restartUsersLockTimer(): void {
    if (this.currentLockKickOutTimer) this.setCurrentLockKickOutTimer()
  }

  onKickout(): void {
    const { formResult } = this
    this.stopKickout()
    PagedStore.formResults.flushCache()
    if (!formResult || !RouteStore.getCurrentPath()?.startsWith('/form/')) return void this.cleanUp()
    const { id, form } = formResult
    // It saves what is left, then gives the lock back.
    RouteStore.back()
    MessageService.addMessage({
      variant: 'info',
      text: t('forms.lockSessionKickedOut', form.title ?? ''),
      onClick: () =>
        RouteStore.push('/form/:id/inprogress/:form_result_id', { id: form.id, form_result_id: id }),
    })
  }

  /** The user has left the page. Done when the server has its lock back. */
  async cleanUp(visit: number | undefined = this.formResult?.visit): Promise<void> {
    // A page that is sliding out has no say about the next one's.
    if (this.formResult?.visit !== visit) return
    const { bringAll } = this
    this.stop()
    await this.removeCurrentUsersLock(bringAll)
  }

  /** The session is over, or the lock is: there is nothing to give back. */
  forget(): void {
    this.stop()
    this.currentUsersLock = null
    this.inTurn = oneByOne()
  }

  private edit(formResult: LockedFormResult, onGap?: () => void): void {
    if (this.formResult?.id !== formResult.id) void this.cleanUp()
    this.formResult = formResult
    this.onGap = onGap
  }

  private hold(lock: FormResultLock): void {
    this.currentUsersLock = lock
    clearInterval(this.keepLockActiveInterval)
    this.keepLockActiveInterval = setInterval(() => void this.refreshCurrentUsersLock(), REFRESH_MS)
    this.setCurrentLockKickOutTimer()
  }

  private stop(): void {
    clearInterval(this.keepLockActiveInterval)
    this.stopKickout()
    this.stopAsking?.()
    this.formResult = null
    this.bringAll = undefined
  }

  private stopKickout(): void {
    clearInterval(this.currentLockKickOutTimer)
    this.currentLockKickOutTimer = undefined
    this.kickoutTime = null
    this.removeWarning()
  }

  private checkKickout(): void {
    if (OfflineStore.isOffline) return
    const state = this.getCurrentUsersLockState()
    if (state === FormLockState.TimeUp) return this.onKickout()
    if (state !== FormLockState.Warning || this.lockExpiryWarning) return
    this.lockExpiryWarning = MessageService.addMessage({
      variant: 'warning',
      text: t('forms.lockSessionExpiryWarning'),
    })
  }

  private removeWarning(): void {
    this.lockExpiryWarning?.dispose()
    this.lockExpiryWarning = null
  }
}

export const FormLockManager = new FormLockManagerClass()

onSessionEnd(() => FormLockManager.forget())
