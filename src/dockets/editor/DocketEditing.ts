import { AttachmentUploads } from '#/forms/attachments/AttachmentUploads'
import { uploadDocketAttachment } from '#/forms/attachments/storeAttachment'
import type { DigitalDocketTemplate } from '#/data/queryapi/records'
import { forgetFailedDocket } from '#/data/queryapi/writes/digitalDockets'
import { previewDigitalDocket } from '#/data/queryapi/writes/docketDocuments'
import { filesNotStored } from '#/data/queryapi/writes/filesNotStored'
import { hasUnsentAttachments } from '#/data/resultAttachments'
import {
  translateToFormResult,
  type FieldMetadata,
  type FormValueMap,
  type ResultDataEntry,
} from '#/forms-engine'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { createSavedId } from '#/offline/SavedItemsStore'
import { inThisSession } from '#/state/session'
import { saveDocketDraft, type DocketDraft } from '../records/docketDrafts'
import type { DocketSignature, EditedDocket } from '../records/EditedDocket'
import { toDigitalDocketPreview, toSubmission } from '../records/submission'
import { submitDocket } from '../records/submitDocket'

interface EditingOptions {
  template: DigitalDocketTemplate
  /** Of the draft, or of the failed docket, that is gone on with. */
  savedId?: string
  existing?: EditedDocket
  /** The change in the queue that this docket repairs. */
  failed?: QueuedOperation
}

/** One visit to a digital docket that is filled in. It is kept when the worker says so. */
export class DocketEditing {
  /** A new docket has it from the start: its files lie under it before there is a draft. */
  readonly savedId: string
  readonly uploads: AttachmentUploads
  private value: FormValueMap | undefined
  private savedValue: FormValueMap | undefined

  constructor(private readonly options: EditingOptions) {
    this.savedId = options.savedId ?? createSavedId()
    this.uploads = new AttachmentUploads((filename, dataUrl) =>
      uploadDocketAttachment({ docketSavedId: this.savedId, filename, dataUrl }),
    )
  }

  /** For the engine, which reports the value once when all fields have settled, and then with each change. */
  change = (value: FormValueMap): void => {
    if (!this.value) this.savedValue = value
    this.value = value
  }

  get hasChanges(): boolean {
    return this.value !== this.savedValue
  }

  /** As a draft on the device. */
  async save(): Promise<void> {
    const here = inThisSession()
    const { failed } = this.options
    const { value } = this
    await here(saveDocketDraft(this.savedId, this.docket()))
    this.savedValue = value
    if (failed) await here(forgetFailedDocket(failed))
  }

  /** The address of the document that the server makes of it; nothing when it makes none. */
  async preview(signature: DocketSignature): Promise<string | undefined> {
    const here = inThisSession()
    const submission = await here(toSubmission(this.docket(), signature, this.uploads.stored))
    if (hasUnsentAttachments(submission.result_data)) return void filesNotStored()
    return here(previewDigitalDocket(toDigitalDocketPreview(submission)))
  }

  /** False when it was not taken: everything is as it was. */
  submit(signature: DocketSignature): Promise<boolean> {
    const { failed } = this.options
    return submitDocket(this.savedId, this.docket(), signature, { stored: this.uploads.stored, failed })
  }

  private docket(): DocketDraft {
    const { template, existing, savedId, failed } = this.options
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
      sentAs: failed ? (failed.sentAs ?? failed.queueId) : existing?.sentAs,
    }
  }
}
