import { makeAutoObservable, observableRef } from 'mobx'

export interface SnackBarSettings {
  isOpen: boolean
  /** Already translated. */
  message?: string
}

const showTime = 2000

/** One short message at the bottom of the screen. */
export class SnackBarStoreClass {
  settings: SnackBarSettings = { isOpen: false }
  private closeTimer: ReturnType<typeof setTimeout> | undefined = undefined

  constructor() {
    makeAutoObservable<this, 'closeTimer'>(
      this,
      { settings: observableRef, closeTimer: false },
      { autoBind: true },
    )
  }

  /** Shows the message for two seconds from now, whatever was shown before. */
  open(settings: SnackBarSettings): void {
    clearTimeout(this.closeTimer)
    this.settings = settings
    if (settings.isOpen) this.closeTimer = setTimeout(() => this.updateSettings({ isOpen: false }), showTime)
  }

  /** Starts no timer. */
  updateSettings(settings: SnackBarSettings): void {
    this.settings = settings
  }
}

export const SnackBarStore = new SnackBarStoreClass()
