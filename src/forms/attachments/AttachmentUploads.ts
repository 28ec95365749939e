import { makeAutoObservable } from 'mobx'
import { withStoredPaths, type StoredPaths } from '#/data/resultAttachments'
import type { UploadedFile } from '#/forms-engine'
import { OfflineStore } from '#/offline/OfflineStore'
import { sessionVar } from '#/util/sessionVar'

/** Of the form or docket that was open last: a draft holds no files that are stored already. */
const lastStored = sessionVar<StoredPaths>(new Map())

/** The content of a file that was just stored, by its path. */
export const storedContent = (path: string | undefined): string | undefined =>
  [...lastStored()].find(([, stored]) => stored === path)?.[0]

/**
 * The files that are added while a form or docket is filled in. Each joins its answer at once, so that it is kept with the
 * other answers whatever becomes of its upload, which runs beside. One that fails is tried again when the record is sent.
 */
export class AttachmentUploads {
  running = 0
  /** For `withStoredPaths`, and for whoever sends the record. */
  readonly stored: StoredPaths = new Map()
  private readonly uploads = new Set<Promise<unknown>>()

  constructor(private readonly store: (filename: string, dataUrl: string) => Promise<UploadedFile>) {
    makeAutoObservable<this, 'store' | 'uploads'>(
      this,
      { stored: false, store: false, uploads: false },
      { autoBind: true },
    )
  }

  /** For the engine's `onUpload`. */
  async add(filename: string, dataUrl: string): Promise<UploadedFile> {
    if (OfflineStore.isOffline) return this.store(filename, dataUrl)
    void this.upload(filename, dataUrl)
    return { data: dataUrl, path: '' }
  }

  /** Every upload has ended, whichever way. */
  async settled(): Promise<void> {
    while (this.uploads.size > 0) await Promise.all(this.uploads)
  }

  withPaths<Answer extends object>(answers: readonly Answer[]): Answer[] {
    return withStoredPaths(answers, this.stored)
  }

  private async upload(filename: string, dataUrl: string): Promise<void> {
    this.running += 1
    const upload = this.store(filename, dataUrl).then(
      ({ path }) => void (path && this.stored.set(dataUrl, path)),
      (error: unknown) => console.warn('[gt]: A file could not be stored yet:', error),
    )
    lastStored(this.stored)
    this.uploads.add(upload)
    await upload
    this.uploads.delete(upload)
    this.finish()
  }

  private finish(): void {
    this.running -= 1
  }
}
