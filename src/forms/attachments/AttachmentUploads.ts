import { makeAutoObservable } from 'mobx'
import { withStoredPaths, type StoredPaths } from '#/data/resultAttachments'
import { fetchFileBlob } from '#/data/uploadFile'
import { isSmallPicture, makeSmallPicture } from '#/device/pictures'
import type { UploadedFile } from '#/forms-engine'
import { OfflineStore } from '#/offline/OfflineStore'

/**
 * The files that are added while a form or docket is filled in. Each joins its answer at once, so that it is kept with the
 * other answers whatever becomes of its upload, which runs beside. One that fails is tried again when the record is sent.
 */
export class AttachmentUploads {
  running = 0
  /** For `withStoredPaths`, and for whoever sends the record. */
  readonly stored: StoredPaths = new Map()
  private readonly uploads = new Set<Promise<unknown>>()
  /** What a draft keeps of the large pictures that are stored. */
  private readonly small = new Map<string, string>()

  constructor(private readonly store: (filename: string, dataUrl: string) => Promise<UploadedFile>) {
    makeAutoObservable<this, 'store' | 'uploads' | 'small'>(
      this,
      { stored: false, store: false, uploads: false, small: false },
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
    return withStoredPaths(answers, this.stored, (content) =>
      isSmallPicture(content) ? content : (this.small.get(content) ?? ''),
    )
  }

  private async upload(filename: string, dataUrl: string): Promise<void> {
    this.running += 1
    const upload = Promise.all([this.store(filename, dataUrl), this.keepSmall(dataUrl)]).then(
      ([{ path }]) => void (path && this.stored.set(dataUrl, path)),
      (error: unknown) => console.warn('[gt]: A file could not be stored yet:', error),
    )
    this.uploads.add(upload)
    await upload
    this.uploads.delete(upload)
    this.finish()
  }

  private async keepSmall(dataUrl: string): Promise<void> {
    if (!dataUrl.startsWith('data:image/') || isSmallPicture(dataUrl)) return
    try {
      const small = await makeSmallPicture(await fetchFileBlob(dataUrl))
      if (small) this.small.set(dataUrl, small)
    } catch (error) {
      console.warn('[gt]: A picture can only be seen where it is stored:', error)
    }
  }

  private finish(): void {
    this.running -= 1
  }
}
