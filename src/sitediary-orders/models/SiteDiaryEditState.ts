import { makeAutoObservable, observableRef } from 'mobx'
import { onSessionEnd } from '#/util/sessionEnd'
import { SiteDiaryStore } from './SiteDiaryStore'

/** The way to a diary that somebody waits for. */
export interface Opening {
  readonly id: string
  readonly isDone: Promise<void>
}

/** What is being done with the diary that is open. */
export class SiteDiaryEditStateClass {
  /** Only what was asked for last is shown once it is there. */
  opening: Opening | null = null
  isSubmittingSiteDiary = false
  /** How many diaries were signed here: what the list knew before is old. */
  signedCount = 0

  constructor() {
    makeAutoObservable(this, { opening: observableRef }, { autoBind: true })
  }

  /** It was handed in before; else it is a draft. */
  get isEditingSiteDiary(): boolean {
    return !!SiteDiaryStore.open?.signedId
  }

  /** Screens wait. */
  get isSiteDiaryInitialising(): boolean {
    return !!this.opening
  }

  setOpening(opening: Opening | null): void {
    this.opening = opening
  }

  setIsSubmittingSiteDiary(isSubmitting: boolean): void {
    this.isSubmittingSiteDiary = isSubmitting
  }

  noteSigned(): void {
    this.signedCount++
  }

  clear(): void {
    this.opening = null
    this.isSubmittingSiteDiary = false
  }
}

export const SiteDiaryEditState = new SiteDiaryEditStateClass()
onSessionEnd(SiteDiaryEditState.clear)
