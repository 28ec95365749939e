import { action, makeObservable, observable } from 'mobx'
import {
  draftOf,
  keepBegunEmail,
  saveFormDraft,
  type EditedFormResult,
} from '#/data/queryapi/offline/formDrafts'
import { followAdoption } from '#/data/queryapi/offline/adoptServerId'
import { hasNews, joinSaid, toKnown, type Said } from '#/data/queryapi/offline/formEdits'
import type { Form } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import {
  emailHasData,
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
import { onTabChange, onTabLeave } from '#/offline/tabInUse'
import { arePicturesComing, picturesHaveCome } from '#/state/media'
import { whileSessionLasts, type Here } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { errorText } from '#/util/errorText'
import { AttachmentUploads } from '../attachments/AttachmentUploads'
import { uploadFormAttachment } from '../attachments/storeAttachment'
import { decideOn } from '../results/decideOn'
import type { DeliveryOptions, Outcome } from '../results/deliver'
import { repairOf } from '../results/repairOf'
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
  /** There is something under its `savedId` now. */
  onBegun?: (savedId: string) => void
  /** The user has answered something. */
  onChange?: () => void
  /** What is shown here is old: the user has gone on in another tab, or others have. */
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
/** Nor does another tab, to which the user turns. */
const TAB_CHANGE_MS = 800
/** In turns of the autosave. */
const LONGEST_PAUSE = 16

/**
 * One visit to a form result that is filled in. What is answered lies on the device after a second, and goes to the server
 * a little later; nothing counts as saved before one of them, or the queue, has it. What the server has by then is known to
 * the draft alone.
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
  private lastChangedValue: FormValueMap | undefined
  private lastSavedValue: FormValueMap | undefined
  /** As long as it does not lie on the device. */
  private email: FormValueMap | undefined
  private firstSave = true
  private isHandedOver = false
  /** What another tab goes on with. */
  private left: { draft?: EditedFormResult; value?: FormValueMap } | undefined
  private lastSave: Promise<unknown> = Promise.resolve()
  private bringing: Promise<void> | undefined
  private failures = 0
  /** Turns of the autosave that are left out after a failure. */
  private rest = 0
  private draftPause = DRAFT_MS
  private isLeft = false
  private isSubmitting = false
  private autosave: ReturnType<typeof setInterval> | undefined
  private draftTimer: ReturnType<typeof setTimeout> | undefined
  private isEmailBegun = false
  private emailTimer: ReturnType<typeof setTimeout> | undefined
  private readonly session = AppStore.session

  constructor(private readonly options: EditingOptions) {
    const { form, savedId } = options
    const refused = savedId && repairOf(savedId)?.reason
    if (refused) {
      this.state = 'failed'
      this.reason = refused
    }
    this.isBegun = !!savedId
    this.savedId = savedId ?? createSavedId()
    this.uploads = new AttachmentUploads((filename, dataUrl) =>
      uploadFormAttachment({ formId: form.id, formSavedId: this.savedId, filename, dataUrl }),
    )
    makeObservable<this, 'tell'>(this, {
      savedId: observable,
      isBegun: observable,
      state: observable,
      reason: observable,
      tell: action,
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
    const stops = [onTabLeave(this.putDown), onTabChange(this.pickUp)]
    return () => {
      void this.finish()
      renamed.remove()
      for (const stop of stops) stop()
    }
  }

  /** Another tab goes on with what is answered here. */
  private putDown = async (): Promise<void> => {
    if (this.isLeft) return
    this.stopTimers()
    await this.keepDraft()
    await inTime(this.lastSave, TAB_CHANGE_MS)
    this.isHandedOver = true
    this.left = { draft: draftOf(this.savedId), value: this.lastChangedValue }
  }

  /** The user comes back from there: with other answers the form is opened anew. */
  private pickUp = async (): Promise<void> => {
    const { left } = this
    if (!left || this.isLeft) return
    this.left = undefined
    this.tell({ savedId: await followAdoption(this.savedId) })
    const draft = draftOf(this.savedId)
    const isSame =
      JSON.stringify(draft && toKnown(draft)) === JSON.stringify(left.draft && toKnown(left.draft))
    this.isHandedOver = !isSame
    if (isSame) return this.isSubmitting ? undefined : this.resume()
    // What was typed, or photographed, until the tab was there.
    if (draft && this.lastChangedValue !== left.value) {
      const { said } = joinSaid({ before: left.draft, own: this.record(), newest: draft })
      await saveFormDraft({ ...draft, ...said })
    }
    this.isLeft = true
    this.options.onOvertaken?.()
  }

  /** For the engine, which reports the value once when all fields have settled, and then with each change. */
  change(value: FormValueMap): void {
    const isFirst = !this.lastChangedValue
    this.lastChangedValue = value
    if (isFirst) {
      if (!this.options.existing?.unsent) this.lastSavedValue = value
      return
    }
    this.options.onChange?.()
    clearTimeout(this.draftTimer)
    // The first answer makes the draft: a page that is closed a moment later can be found again. Photos can't be typed anew.
    const isUrgent = !this.isBegun || arePicturesComing()
    if (isUrgent) void this.keepDraft()
    else this.draftTimer = setTimeout(() => void this.keepDraft(), this.draftPause)
  }

  /** It goes out with the submission. The engine also reports one in which nothing is written yet. */
  changeEmail(email: FormValueMap): void {
    this.isEmailBegun ||= emailHasData(email)
    if (!this.isEmailBegun) return
    this.email = email
    clearTimeout(this.emailTimer)
    this.emailTimer = setTimeout(() => void this.keepEmail(), DRAFT_MS)
  }

  private async keepEmail(): Promise<void> {
    clearTimeout(this.emailTimer)
    const { email } = this
    this.email = undefined
    if (!email || this.isOver()) return
    await keepBegunEmail(this.record(), email.toJS())
    this.begin()
  }

  get hasChanges(): boolean {
    return this.lastChangedValue !== this.lastSavedValue
  }

  /** All that is written, on the device at once, for whatever comes next. */
  async keepDraft(): Promise<void> {
    clearTimeout(this.draftTimer)
    await this.keepEmail()
    if (!this.hasChanges || this.isOver() || this.isHandedOver) return
    const begunAt = performance.now()
    const { problem } = await saveFormDraft(this.record())
    this.draftPause = Math.max(DRAFT_MS, (performance.now() - begunAt) * DRAFT_SHARE)
    if (!problem) this.begin()
    // With a connection the server takes it.
    else if (OfflineStore.isOffline) this.fail(errorText(problem))
  }

  /** Whether others have written, or submitted, what is not shown here. */
  isOvertakenBy(newest: Said & { in_progress: boolean }): boolean {
    const before = (draftOf(this.savedId) ?? this.options.existing)?.known
    const isSubmitted = !newest.in_progress && this.options.existing?.in_progress !== false
    return isSubmitted || hasNews({ before, own: this.record(), newest })
  }

  /** The form is opened anew: another visit goes on with what is on the device. */
  async renew(): Promise<void> {
    await picturesHaveCome()
    // What is submitted goes over the newest record as it is.
    if (this.isLeft || this.isSubmitting) return
    this.stopTimers()
    await this.keepDraft()
    this.isHandedOver = this.isLeft = true
    this.options.onOvertaken?.()
  }

  /** False when neither the server nor the queue has taken it: it will be tried again. */
  save(options: DeliveryOptions = {}): Promise<boolean> {
    return this.inTurn(async (here) => {
      this.tell({ state: 'saving' })
      await here(this.uploads.settled())
      const { lastChangedValue } = this
      const outcome = await here(this.showing(this.send(this.record(), options)))
      if (outcome.success) this.lastSavedValue = lastChangedValue
      if (outcome.isOld) void this.renew()
      return outcome.success
    })
  }

  /** With the answers that the engine has found complete. */
  async submit({ email, ...answers }: PreparedFormResult): Promise<boolean> {
    this.stopTimers()
    this.isSubmitting = true
    // An answer that comes late holds it back, and the page may be closed meanwhile.
    await this.keepDraft()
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
      const outcome = await here(
        submitFormResultRecord(record, { ...this.delivery(), asVersion: this.isVersionDue }),
      )
      this.tell({ savedId: outcome.id })
      if (outcome.success) this.lastSavedValue = this.lastChangedValue
      else this.fail(outcome.reason)
      return outcome.success
    })
    this.isSubmitting = false
    if (!isSubmitted) this.resume()
    return isSubmitted
  }

  /** Done when the user may go, which is not for long. */
  async leave(): Promise<void> {
    this.tell({ state: 'saving' })
    await inTime(this.finish(), LEAVE_MS)
  }

  /** Done when the server or the queue has all that there is, also the photos that are still on their way. */
  bringAll(): Promise<void> {
    this.bringing ??= this.bring().finally(() => {
      this.bringing = undefined
    })
    return this.bringing
  }

  private async bring(): Promise<void> {
    await this.keepDraft()
    if (arePicturesComing()) {
      await picturesHaveCome()
      await this.keepDraft()
    }
    await this.lastSave
    if (!this.hasChanges || this.isOver() || this.isHandedOver) return
    const isTaken = await this.save({ isQuiet: true })
    // Whoever has gone hears of a refusal from the queue.
    if (!isTaken && this.isLeft && !this.isOver()) await this.save({ isLeaving: true })
  }

  private async finish(): Promise<void> {
    this.stopTimers()
    if (this.isLeft) return this.bringing
    this.isLeft = true
    await this.keepEmail()
    await this.bringAll()
    PagedStore.formResults.flushCache()
  }

  private tick(): void {
    if (this.rest > 0) this.rest--
    else if (this.hasChanges && this.state !== 'saving') void this.save({ isQuiet: true })
  }

  private send(record: EditedFormResult, options: DeliveryOptions): Promise<Outcome> {
    const write = this.isVersionDue ? saveNewFormResultVersion : saveFormResult
    return write(record, { ...this.delivery(), ...options })
  }

  private get isVersionDue(): boolean {
    return this.firstSave && isServerId(this.savedId) && !OfflineStore.isOffline
  }

  private delivery(): DeliveryOptions {
    return {
      failedQueueId: repairOf(this.savedId)?.queueId,
      stored: this.uploads.stored,
      decide: this.isLeft ? undefined : decideOn(this.options.form),
      onKept: () => this.begin(),
    }
  }

  private async showing(sending: Promise<Outcome>): Promise<Outcome> {
    const [outcome] = await Promise.all([sending, wait(SHOWN_MS)])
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
    this.firstSave = false
    this.failures = this.rest = 0
    this.tell({ state: 'saved' })
  }

  private fail(reason = ''): void {
    this.tell({ state: 'failed', reason })
    this.rest = Math.min(2 ** this.failures++, LONGEST_PAUSE) - 1
  }

  /** After a submission that was not taken: what was answered is kept as before. */
  private resume(): void {
    this.lastSavedValue = undefined
    if (!this.isLeft) this.autosave = setInterval(() => this.tick(), AUTOSAVE_MS)
  }

  private stopTimers(): void {
    clearInterval(this.autosave)
    clearTimeout(this.draftTimer)
    clearTimeout(this.emailTimer)
  }

  /** Nothing of one user is kept under the next one's name. */
  private isOver(): boolean {
    return AppStore.session !== this.session
  }

  /** One after the other. False when it has not come to anything. */
  private inTurn(work: (here: Here) => Promise<boolean>): Promise<boolean> {
    const turn = this.lastSave.then(async () => {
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
      result_data: this.uploads.withPaths([...result_data, ...this.unasked()]),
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
      known: existing?.known,
    }
  }

  private answers(): FormAnswers {
    return this.lastChangedValue
      ? translateToFormResult(this.lastChangedValue, this.fields)
      : { result_data: this.formerAnswers.filter(this.isAsked) }
  }

  private get fields() {
    return (this.options.form.display_meta?.fields ?? []) as FieldMetadata[]
  }

  private get formerAnswers() {
    return (this.options.existing?.result_data ?? []) as ResultDataEntry[]
  }

  private isAsked = ({ field_id }: ResultDataEntry) =>
    this.fields.some(({ id }) => String(id) === String(field_id))

  /** Answers of others to questions that the office has added since the form came here. */
  private unasked = () => this.formerAnswers.filter((answer) => !this.isAsked(answer))
}
