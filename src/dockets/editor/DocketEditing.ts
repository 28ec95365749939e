import { AttachmentUploads } from '#/forms/attachments/AttachmentUploads'
import { uploadDocketAttachment } from '#/forms/attachments/storeAttachment'
import type { DigitalDocketTemplate } from '#/data/queryapi/records'
import { forgetRefusedDocket, isDocketSubmitted } from '#/data/queryapi/writes/digitalDockets'
import { previewDigitalDocket } from '#/data/queryapi/writes/docketDocuments'
import { filesNotStored } from '#/data/queryapi/writes/filesNotStored'
import { hasUnsentAttachments } from '#/data/files/resultAttachments'
import {
  translateToFormResult,
  type FieldMetadata,
  type FormValueMap,
  type ResultDataEntry,
} from '#/forms-engine'
import { createSavedId } from '#/offline/SavedItemsStore'
import { arePicturesComing, picturesHaveCome } from '#/state/media'
import { inThisSession, SessionOver, whileSessionLasts } from '#/state/session'
import { discardDocketDraft, docketDraftOf, saveDocketDraft, type DocketDraft } from '../records/docketDrafts'
import type { DocketSignature, EditedDocket } from '../records/EditedDocket'
import { toDigitalDocketPreview, toSubmission } from '../records/submission'
import { submitDocket } from '../records/submitDocket'

interface EditingOptions {
  template: DigitalDocketTemplate
  /** Of the draft, or of the refused docket, that is gone on with. */
  savedId?: string
  existing?: EditedDocket
  /** There is a draft under its `savedId` now. */
  onKept?: (savedId: string) => void
}

/** After the last keystroke. */
const KEEP_MS = 1000

/**
 * One visit to a digital docket that is filled in. It is saved when the worker says so; until then a draft of it is kept in
 * case the phone ends the app, such as behind its camera, and goes when the worker gives the changes up.
 */
export class DocketEditing {
  /** A new docket has it from the start: its files lie under it before there is a draft. */
  readonly savedId: string
  readonly uploads: AttachmentUploads
  private value: FormValueMap | undefined
  private savedValue: FormValueMap | undefined
  /** It is on its way from this page, or has gone. */
  isSubmitting = false
  private isGivenUp = false
  private keeping: ReturnType<typeof setTimeout> | undefined
  /** The draft as the worker has saved it, once a kept one lies over it. */
  private former: { draft?: DocketDraft } | undefined

  /** What another tab goes on with. */
  private left: { draft?: DocketDraft } | undefined

  constructor(private readonly options: EditingOptions) {
    this.savedId = options.savedId ?? createSavedId()
    this.uploads = new AttachmentUploads((filename, dataUrl) =>
      uploadDocketAttachment({ docketSavedId: this.savedId, filename, dataUrl }),
    )
  }

  /** For the engine, which reports the value once when all fields have settled, and then with each change. */
  change = (value: FormValueMap): void => {
    const isFirst = !this.value
    if (isFirst) this.savedValue = value
    this.value = value
    clearTimeout(this.keeping)
    // Photos can't be typed anew.
    if (!isFirst) this.keeping = setTimeout(this.keep, arePicturesComing() ? 0 : KEEP_MS)
  }

  get hasChanges(): boolean {
    return this.value !== this.savedValue
  }

  keep = async (): Promise<void> => {
    clearTimeout(this.keeping)
    if (!this.hasChanges || this.isSubmitting || this.isGivenUp || this.left) return
    try {
      this.former ??= { draft: docketDraftOf(this.savedId) }
      const isKept = await whileSessionLasts(async (here) => {
        await here(saveDocketDraft(this.savedId, this.docket()))
        return true
      })
      if (isKept) this.options.onKept?.(this.savedId)
    } catch (error) {
      // Such as a device that has no room left: the worker hears of it when they save.
      console.warn('[gt]: The docket could not be kept yet:', error)
    }
  }

  putDown = async (): Promise<void> => {
    await this.keep()
    this.left ??= { draft: docketDraftOf(this.savedId) }
  }

  /** What has become of it in another tab. This visit then keeps nothing more. */
  async pickUp(): Promise<'submitted' | 'changed' | undefined> {
    const { left, savedId } = this
    const draft = docketDraftOf(savedId)
    if (left?.draft && !draft && (await isDocketSubmitted(savedId))) return 'submitted'
    if (draft && JSON.stringify(draft) !== JSON.stringify(left?.draft)) return 'changed'
    this.left = undefined
    return undefined
  }

  /** The page has gone: what the worker has not given up is kept, with pictures that still come. */
  end = async (): Promise<void> => {
    await picturesHaveCome()
    await this.keep()
  }

  /** What was changed since the worker has saved it. */
  async giveUp(): Promise<void> {
    this.isGivenUp = true
    clearTimeout(this.keeping)
    const { former } = this
    if (former?.draft) await saveDocketDraft(this.savedId, former.draft)
    else if (former) await discardDocketDraft(this.savedId)
  }

  /** As a draft on the device. */
  async save(): Promise<void> {
    const here = inThisSession()
    clearTimeout(this.keeping)
    const { value } = this
    await here(saveDocketDraft(this.savedId, this.docket()))
    this.savedValue = value
    this.former = undefined
    await here(forgetRefusedDocket(this.savedId))
  }

  /** The address of the document that the server makes of it; nothing when it makes none. */
  async preview(signature: DocketSignature): Promise<string | undefined> {
    const here = inThisSession()
    const submission = await here(toSubmission(this.docket(), signature, this.uploads.stored))
    if (hasUnsentAttachments(submission.result_data)) return void filesNotStored()
    return here(previewDigitalDocket(toDigitalDocketPreview(submission)))
  }

  /**
   * False when it was not taken. Nobody signs twice: it lies on the device as a draft until the server has it, whatever ends
   * the page. `isOnPage`: whether the page tells of the success itself.
   */
  async submit(signature: DocketSignature, isOnPage?: () => boolean): Promise<boolean> {
    const here = inThisSession()
    const { onKept } = this.options
    clearTimeout(this.keeping)
    this.isSubmitting = true
    let isSubmitted = false
    try {
      const docket = this.docket()
      this.savedValue = this.value
      this.former = undefined
      try {
        await here(saveDocketDraft(this.savedId, docket))
        onKept?.(this.savedId)
      } catch (error) {
        if (error instanceof SessionOver) throw error
        // A full device hinders nobody who has a connection.
        console.warn('[gt]: The docket could not be kept before it is sent:', error)
      }
      const options = { stored: this.uploads.stored, isOnPage }
      isSubmitted = await here(submitDocket(this.savedId, docket, signature, options))
    } finally {
      // Nothing may bring the draft of a submitted docket back.
      this.isSubmitting = isSubmitted
    }
    return isSubmitted
  }

  private docket(): DocketDraft {
    const { template, existing, savedId } = this.options
    const fields = (template.display_meta?.fields ?? []) as FieldMetadata[]
    const answers = this.value
      ? translateToFormResult(this.value, fields)
      : { ...existing, result_data: (existing?.result_data ?? []) as ResultDataEntry[] }
    const { client, project, supervisor, result_data } = answers
    return {
      docket_template: template,
      client,
      // A project is chosen within its client.
      project: client ? project : null,
      supervisor,
      result_data: this.uploads.withPaths(result_data),
      order: existing?.order,
      allocationId: existing?.allocationId,
      created_time: savedId ? existing?.created_time : undefined,
    }
  }
}
