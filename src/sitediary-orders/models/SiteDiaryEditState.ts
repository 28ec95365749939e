import { makeAutoObservable, observableRef } from 'mobx'
import { plainCopy } from '#/offline/plainCopy'
import { onSessionEnd } from '#/util/sessionEnd'
import type { TimeBlock } from './TimeBlock'

interface CachedTimeBlocks {
  orderTaskId: number
  blocks: readonly TimeBlock[]
}

/** What is being done with the diary that is open. */
export class SiteDiaryEditStateClass {
  /** It was handed in before; else it is a draft. */
  isEditingSiteDiary = false
  /** It is being built: screens wait. */
  isSiteDiaryInitialising = false
  isSubmittingSiteDiary = false
  /** The workers of an order task as they were before their times were changed. */
  cachedTimeBlocks: CachedTimeBlocks | null = null
  /** What of a diary that was handed in would be sent, had nobody changed it: the difference is its user's own edit. */
  loadedContent: string | null = null
  /** What the diary said when it was opened, or was last kept on the device. */
  keptContent: string | null = null
  /** Work that was taken out of a crew: whoever comes back into the diary has their timesheet again. */
  takenOut: readonly TimeBlock[] = []
  /** How many diaries were signed here: what the list knew before is old. */
  signedCount = 0
  /** What somebody else has changed as well, as its user was told: they may sign again all the same. */
  toldOf: string | null = null
  /** What is laid into the stores, or was last: only this work may still write there. */
  building: { readonly id: string } | null = null

  constructor() {
    makeAutoObservable(
      this,
      {
        cachedTimeBlocks: false,
        loadedContent: false,
        keptContent: false,
        takenOut: false,
        toldOf: false,
        building: observableRef,
      },
      { autoBind: true },
    )
  }

  setIsEditingSiteDiary(isEditing: boolean): void {
    this.isEditingSiteDiary = isEditing
  }

  setIsSiteDiaryInitialising(isInitialising: boolean): void {
    this.isSiteDiaryInitialising = isInitialising
  }

  setIsSubmittingSiteDiary(isSubmitting: boolean): void {
    this.isSubmittingSiteDiary = isSubmitting
  }

  setLoadedContent(content: string | null): void {
    this.loadedContent = content
  }

  noteSigned(): void {
    this.signedCount++
  }

  setTakenOut(blocks: readonly TimeBlock[]): void {
    this.takenOut = blocks
  }

  setToldOf(change: string): void {
    this.toldOf = change
  }

  setKeptContent(content: string): void {
    this.keptContent = content
  }

  setCachedTimeBlocks(orderTaskId: number, blocks: readonly TimeBlock[]): void {
    this.cachedTimeBlocks = { orderTaskId, blocks: plainCopy(blocks) }
  }

  /** Gives the mark of this work; earlier work is no longer wanted. */
  begin(id: string): { readonly id: string } {
    this.loadedContent = this.keptContent = this.toldOf = null
    this.takenOut = []
    this.isSiteDiaryInitialising = true
    this.building = { id }
    return this.building
  }

  /** Nobody waits for the diary any more. */
  giveUp(): void {
    this.isSiteDiaryInitialising = false
    this.building = null
  }

  clear(): void {
    this.isEditingSiteDiary = this.isSiteDiaryInitialising = this.isSubmittingSiteDiary = false
    this.cachedTimeBlocks = this.loadedContent = this.toldOf = this.building = null
    this.takenOut = []
  }
}

export const SiteDiaryEditState = new SiteDiaryEditStateClass()
onSessionEnd(SiteDiaryEditState.clear)
