import { makeAutoObservable, observableShallow } from 'mobx'
import { errorText } from '#/util/errorText'
import { nextMillisId } from '#/util/ids'
import { onSessionEnd, SessionOver } from '#/util/sessionEnd'

/** Texts without "raw" are translation keys. */
export interface DialogSettings {
  title?: string
  rawTitle?: string
  body?: string
  rawBody?: string
  /** Has a red mark. */
  isWarning?: boolean
  /** A smaller line under the message. */
  hint?: string
  /** A caption under the buttons. */
  detail?: string
  /** Shows a Cancel button; such a dialog gives way to a newer one. */
  hasCancel?: boolean
  /** Never gives way to a newer dialog. */
  keepOpen?: boolean
  OKButton?: string
  CancelButton?: string
  /** The dialog waits for it. */
  onSuccessClick?: () => unknown
  onCancelClick?: () => void
}

/** One dialog whose answer is still open. */
export class QueuedDialog {
  readonly id = nextMillisId()
  /** Its action runs after the user's OK. */
  isWaiting = false

  constructor(
    readonly settings: DialogSettings,
    readonly resolve: (confirmed: boolean) => void,
  ) {
    makeAutoObservable(this, { id: false, settings: false, resolve: false })
  }
}

/** The app-wide dialogs; the first one is on screen, the others wait for it. */
export class DialogStoreClass {
  private queue: QueuedDialog[] = []

  constructor() {
    makeAutoObservable<this, 'queue'>(this, { queue: observableShallow }, { autoBind: true })
  }

  get shown(): QueuedDialog | undefined {
    return this.queue[0]
  }

  get settings(): DialogSettings | undefined {
    return this.shown?.settings
  }

  get isWaiting(): boolean {
    return !!this.shown?.isWaiting
  }

  /** Resolves to true when the user has confirmed and `onSuccessClick` has ended, to false when cancelled. */
  open(settings: DialogSettings): Promise<boolean> {
    return new Promise((resolve) => {
      const { shown } = this
      if (shown?.isWaiting) this.remove(shown)
      else if (shown?.settings.hasCancel && !shown.settings.keepOpen) this.cancel(shown)
      this.queue.push(new QueuedDialog(settings, resolve))
    })
  }

  /** The user's OK. The dialog that is closed is the confirmed one, whatever was opened meanwhile. */
  async confirm(dialog: QueuedDialog): Promise<void> {
    if (dialog.isWaiting) return
    dialog.isWaiting = true
    try {
      await dialog.settings.onSuccessClick?.()
      this.remove(dialog)
      dialog.resolve(true)
    } catch (error) {
      this.remove(dialog)
      dialog.resolve(false)
      // Whoever works here next is told nothing of it.
      if (!(error instanceof SessionOver))
        void this.open({ title: 'Error', rawBody: errorText(error), OKButton: 'Close' })
    }
  }

  /** The user's Cancel, or a newer dialog that takes the place. One that has gone is left alone. */
  cancel(dialog: QueuedDialog): void {
    if (!this.queue.includes(dialog)) return
    this.remove(dialog)
    dialog.settings.onCancelClick?.()
    dialog.resolve(false)
  }

  close(index = 0): void {
    const dialog = this.queue[index]
    if (dialog) this.remove(dialog)
  }

  /** At a session's end nobody is left to answer. */
  cancelAll(): void {
    while (this.shown) this.cancel(this.shown)
  }

  private remove(dialog: QueuedDialog): void {
    this.queue = this.queue.filter((queued) => queued !== dialog)
  }
}

export const DialogStore = new DialogStoreClass()

onSessionEnd(() => DialogStore.cancelAll())
