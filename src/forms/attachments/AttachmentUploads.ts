import { action, observable, runInAction } from 'mobx'
import { withStoredPaths, type StoredPaths } from '#/data/files/resultAttachments'
import { fetchFileBlob } from '#/data/files/uploadFile'
import { isSmallPicture, makeSmallPicture } from '#/device/pictures'
import type { UploadedFile } from '#/forms-engine'
import { OfflineStore } from '#/offline/OfflineStore'

/**
 * The files that are added while a form or docket is filled in. Each joins its answer at once, so that it is kept with the
 * other answers whatever becomes of its upload, which runs beside. One that fails is tried again when the record is sent.
 */
export class AttachmentUploads {
  /** For `withStoredPaths`, and for whoever sends the record. */
  readonly stored: StoredPaths = new Map()
  private readonly running = observable.set<Promise<void>>(undefined, { deep: false })
  /** What a draft keeps of the large pictures that are stored. */
  private readonly small = new Map<string, string>()

  constructor(private readonly store: (filename: string, dataUrl: string) => Promise<UploadedFile>) {}

  get areRunning(): boolean {
    return this.running.size > 0
  }

  /** For the engine's `onUpload`. */
  add = async (filename: string, dataUrl: string): Promise<UploadedFile> => {
    if (OfflineStore.isOffline) return this.store(filename, dataUrl)
    const upload = this.upload(filename, dataUrl)
    runInAction(() => this.running.add(upload))
    void upload.then(action(() => this.running.delete(upload)))
    return { data: dataUrl, path: '' }
  }

  /** Every upload has ended, whichever way. */
  async settled(): Promise<void> {
    while (this.areRunning) await Promise.all(this.running)
  }

  withPaths<Answer extends object>(answers: readonly Answer[]): Answer[] {
    return withStoredPaths(answers, this.stored, (content) =>
      isSmallPicture(content) ? content : (this.small.get(content) ?? ''),
    )
  }

  private async upload(filename: string, dataUrl: string): Promise<void> {
    try {
      const [{ path }] = await Promise.all([this.store(filename, dataUrl), this.keepSmall(dataUrl)])
      if (path) this.stored.set(dataUrl, path)
    } catch (error) {
      console.warn('[gt]: A file could not be stored yet:', error)
    }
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
}
