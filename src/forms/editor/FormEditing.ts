import { action, makeObservable, observable, reaction, when } from 'mobx'
import { saveFormDraft, type EditedFormResult } from '#/data/queryapi/offline/formDrafts'
import { hasNews, toKnown, type Said } from '#/data/queryapi/offline/formEdits'
import type { Form } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import {
  translateToFormResult,
  type FieldMetadata,
  type FormAnswers,
  type FormValueMap,
  type PreparedFormResult,
  type ResultDataEntry,
} from '#/forms-engine'
import { isServerId } from '#/offline/isServerId'
import { OfflineStore } from '#/offline/OfflineStore'
import { FormProgressStore } from '#/offline/progressStores'
import { createSavedId } from '#/offline/SavedItemsStore'
import { arePicturesComing, picturesHaveCome } from '#/state/media'
import { whileSessionLasts, type Here } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { errorText } from '#/util/errorText'
import { AttachmentUploads } from '../attachments/AttachmentUploads'
import { uploadFormAttachment } from '../attachments/storeAttachment'
import type { DeliveryOptions, Outcome } from '../results/deliver'
import { saveFormResult, saveNewFormResultVersion } from '../results/saveFormResult'
import { submitFormResultRecord } from '../results/submitFormResult'
import { inTime, wait } from '#/util/wait'

/** What a form begins with: a draft, a record of the server, or a few answers that are known already. */
export type ExistingFormResult = Partial<Omit<EditedFormResult, 'form'>> & { form?: { id: number } }

type SaveState = 'default' | 'saving' | 'saved' | 'failed'

interface EditingOptions {
  form: Form
  savedId?: string
  existing?: ExistingFormResult
  /** The failed change that this repairs. */
  repairs?: { queueId: string; reason?: string }
  /** There is something under its `savedId` now. */
  onBegun?: (savedId: string) => void
  /** The user has answered something. */
  onChange?: () => void
  /** The user has gone on with it in another tab: what is shown here is old. */
  onOvertaken?: () => void
}

const AUTOSAVE_MS = 3000
/** After the last keystroke. */
const DRAFT_MS = 1000
/** Photos without a connection weigh on it: writing takes at most this part of the time. */
const DRAFT_SHARE = 10
/** As long as it takes to read "Saving". */
const SHOWN_MS = 500
/** Longer than that nobody waits at the door: the rest goes on without them. */
const LEAVE_MS = 2000
/** In turns of the autosave. */
const LONGEST_PAUSE = 16

/**
 * One visit to a form result that is filled in. What is answered lies on the device after a second, and goes to the server
 * a little later; nothing counts as saved before one of them, or the queue, has it.
 */
export class FormEditing {
  /** The server's id of the result, or the device's own until there is one. */
  savedId: string
  /** There is something to review. */
  isBegun: boolean
  state: SaveState = 'default'
  /** Why it could not be saved. */
  reason = ''
  readonly uploads: AttachmentUploads
  private value: FormValueMap | undefined
  private savedValue: FormValueMap | undefined
  private isFirstSave = true
  /** What the server has, as far as this device knows. */
  private known: Said | undefined
  /** Others may be writing: nothing is sent meanwhile. */
  private isPaused = false
  /** Others may have written: their answers stay as a version. */
  private isUnsure = false
  private isHandedOver = false
  private lastSave: Promise<unknown> = Promise.resolve()
  private failures = 0
  /** Turns of the autosave that are left out after a failure. */
  private rest = 0
  private draftPause = DRAFT_MS
  private isLeft = false
  private autosave: ReturnType<typeof setInterval> | undefined
  private draftTimer: ReturnType<typeof setTimeout> | undefined
  private readonly session = AppStore.session

  constructor(private readonly options: EditingOptions) {
    const { form, savedId, repairs } = options
    if (repairs?.reason) {
      this.state = 'failed'
      this.reason = repairs.reason
    }
    this.isBegun = !!savedId
    this.savedId = savedId ?? createSavedId()
    this.uploads = new AttachmentUploads((filename, dataUrl) =>
      uploadFormAttachment({ formId: form.id, formSavedId: this.savedId, filename, dataUrl }),
    )
    makeObservable<this, 'isPaused' | 'tell'>(this, {
      savedId: observable,
      isBegun: observable,
      state: observable,
      reason: observable,
      isPaused: observable,
      tell: action,
      pause: action,
      goOn: action,
    })
  }

  /** Gives the function that ends the visit; what is unsaved then goes on by itself. */
  start(): () => void {
    this.isLeft = false
    this.autosave = setInterval(() => this.tick(), AUTOSAVE_MS)
    const renamed = FormProgressStore.listen({
      event: 'remove',
      callback: ({ old, new: savedId }) => {
        if (old === this.savedId && savedId) this.tell({ savedId })
      },
    })
    // The drafts are read anew when the user comes from another tab.
    const stopComparing = reaction(
      () => FormProgressStore.savedItems,
      (now, before) => {
        const [time, formerTime] = [now, before].map((drafts) => drafts.get(this.savedId)?.updatedTime)
        if (time !== formerTime && !this.hasChanges) this.options.onOvertaken?.()
      },
    )
    return () => {
      void this.finish()
      renamed.remove()
      stopComparing()
    }
  }

  /** For the engine, which reports the value once when all fields have settled, and then with each change. */
  change(value: FormValueMap): void {
    const isFirst = !this.value
    this.value = value
    if (isFirst) return this.settle(value)
    this.options.onChange?.()
    clearTimeout(this.draftTimer)
    // The first answer makes the draft: a page that is closed a moment later can be found again. Photos can't be typed anew.
    const isUrgent = !this.isBegun || arePicturesComing()
    if (isUrgent) void this.saveSiteDiaryDraft()
    else this.draftTimer = setTimeout(() => void this.saveSiteDiaryDraft(), this.draftPause)
  }

  get hasChanges(): boolean {
    return this.value !== this.savedValue
  }

  /** On the device at once, for whatever comes next. */
  async saveSiteDiaryDraft(): Promise<void> {
    clearTimeout(this.draftTimer)
    if (!this.hasChanges || this.isOver()) return
    const begunAt = performance.now()
    try {
      await saveFormDraft(this.record())
      this.draftPause = Math.max(DRAFT_MS, (performance.now() - begunAt) * DRAFT_SHARE)
      this.begin()
    } catch (error) {
      this.fail(errorText(error))
    }
  }

  /** Who is away gives others room. */
  pause(): void {
    this.isPaused = this.isUnsure = true
  }

  /** `isSure`: the server has told that nobody has written. */
  goOn(isSure: boolean): void {
    if (isSure) this.isUnsure = false
    this.isPaused = false
  }

  /** Whether others have written what is not shown here. */
  hasNews(newest: Said): boolean {
    return !!this.known && hasNews({ before: this.known, own: this.record(), newest })
  }

  /** Another visit goes on with what is on the device. */
  async handOver(): Promise<void> {
    await picturesHaveCome()
    this.stopTimers()
    await this.saveSiteDiaryDraft()
    this.isHandedOver = this.isLeft = true
    this.goOn(false)
  }

  /** False when neither the server nor the queue has taken it: it will be tried again. */
  save(options: DeliveryOptions = {}): Promise<boolean> {
    return this.inTurn(async (here) => {
      this.tell({ state: 'saving' })
      await here(this.uploads.settled())
      const { value } = this
      const record = this.record()
      const outcome = await here(this.showing(this.send(record, options)))
      if (outcome.success) this.savedValue = value
      if (outcome.success && !outcome.isQueued) this.known = toKnown(record)
      return outcome.success
    })
  }

  /** With the answers that the engine has found complete. */
  async submit({ email, ...answers }: PreparedFormResult): Promise<boolean> {
    this.stopTimers()
    const isSubmitted = await this.inTurn(async (here) => {
      await here(this.uploads.settled())
      const { require_geolocation } = this.options.form
      const record = {
        ...this.record(answers),
        email,
        ...(require_geolocation && {
          submit_location: await here(AppStore.getLocationService().getGeolocation()),
        }),
      }
      if (this.isVersionDue)
        await here(saveNewFormResultVersion(record, { ...this.delivery(), isQuiet: true }))
      const outcome = await here(submitFormResultRecord(record, this.delivery()))
      this.tell({ savedId: outcome.id })
      if (outcome.success) this.savedValue = this.value
      else this.fail(outcome.reason)
      return outcome.success
    })
    if (!isSubmitted) this.resume()
    return isSubmitted
  }

  /** Done when the user may go, which is not for long. */
  async leave(): Promise<void> {
    this.tell({ state: 'saving' })
    await inTime(this.finish(), LEAVE_MS)
  }

  private async finish(): Promise<void> {
    this.stopTimers()
    if (this.isLeft) return
    this.isLeft = true
    await this.saveSiteDiaryDraft()
    if (arePicturesComing()) {
      await picturesHaveCome()
      await this.saveSiteDiaryDraft()
    }
    await this.lastSave
    PagedStore.formResults.flushCache()
    if (!this.hasChanges || this.isOver()) return
    // Whoever has gone hears of a refusal from the queue.
    if (!(await this.save({ isQuiet: true })) && !this.isOver()) await this.save({ isLeaving: true })
  }

  private settle(value: FormValueMap): void {
    const { existing } = this.options
    if (existing?.unsent) {
      this.known = existing.known
      return
    }
    this.savedValue = value
    if (isServerId(this.savedId)) this.known = toKnown(this.record())
  }

  private tick(): void {
    if (this.isPaused) return
    if (this.rest > 0) this.rest--
    else if (this.hasChanges && this.state !== 'saving') void this.save({ isQuiet: true })
  }

  private send(record: EditedFormResult, options: DeliveryOptions): Promise<Outcome> {
    const write = this.isVersionDue ? saveNewFormResultVersion : saveFormResult
    return write(record, { ...this.delivery(), ...options })
  }

  private get isVersionDue(): boolean {
    return (this.isFirstSave || this.isUnsure) && isServerId(this.savedId) && !OfflineStore.isOffline
  }

  private delivery(): DeliveryOptions {
    return {
      failedQueueId: this.isFirstSave ? this.options.repairs?.queueId : undefined,
      stored: this.uploads.stored,
    }
  }

  private async showing(sending: Promise<Outcome>): Promise<Outcome> {
    const [outcome] = await Promise.all([sending, wait(SHOWN_MS)])
    this.begin()
    this.tell({ savedId: outcome.id })
    if (outcome.success) this.succeed()
    else this.fail(outcome.reason)
    return outcome
  }

  private begin(): void {
    if (this.isBegun) return
    this.tell({ isBegun: true })
    this.options.onBegun?.(this.savedId)
  }

  private tell(news: Partial<Pick<FormEditing, 'savedId' | 'isBegun' | 'state' | 'reason'>>): void {
    Object.assign(this, news)
  }

  private succeed(): void {
    this.isFirstSave = this.isUnsure = false
    this.failures = this.rest = 0
    this.tell({ state: 'saved' })
  }

  private fail(reason = ''): void {
    this.tell({ state: 'failed', reason })
    this.rest = Math.min(2 ** this.failures++, LONGEST_PAUSE) - 1
  }

  /** After a submission that was not taken: what was answered is kept as before. */
  private resume(): void {
    this.savedValue = undefined
    if (!this.isLeft) this.autosave = setInterval(() => this.tick(), AUTOSAVE_MS)
  }

  private stopTimers(): void {
    clearInterval(this.autosave)
    clearTimeout(this.draftTimer)
  }

  /** Nothing of one user is kept under the next one's name. */
  private isOver(): boolean {
    return AppStore.session !== this.session
  }

  /** One after the other. False when it has not come to anything. */
  private inTurn(work: (here: Here) => Promise<boolean>): Promise<boolean> {
    const turn = this.lastSave.then(async () => {
      await when(() => !this.isPaused)
      if (this.isOver() || this.isHandedOver) return false
      try {
        return !!(await whileSessionLasts(work))
      } catch (error) {
        // Such as a device that has no room left.
        this.fail(errorText(error))
        return false
      }
    })
    this.lastSave = turn
    return turn
  }

  /** The result as it is to be sent. */
  private record(answers: FormAnswers = this.answers()): EditedFormResult {
    const { form, existing } = this.options
    const { client, project, asset, worker, supplier, result_data } = { ...existing, ...answers }
    return {
      id: this.savedId,
      form,
      result_data: this.uploads.withPaths(result_data),
      client,
      asset,
      worker,
      supplier,
      // A project is chosen within its client.
      project: client ? project : null,
      allocation: existing?.allocation && { id: existing.allocation.id, date: existing.allocation.date },
      order_id: existing?.order_id,
      order_resource_date_id: existing?.order_resource_date_id,
      in_progress: existing?.in_progress,
      created_by: existing?.created_by,
      created_time: existing?.created_time,
      version: (existing?.version ?? 0) + 1,
      known: this.known,
    }
  }

  private answers(): FormAnswers {
    const fields = (this.options.form.display_meta?.fields ?? []) as FieldMetadata[]
    return this.value
      ? translateToFormResult(this.value, fields)
      : { result_data: (this.options.existing?.result_data ?? []) as ResultDataEntry[] }
  }
}
