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
  /** What of a diary that was handed in would be sent, had nobody changed it. */
  loadedContent: string | null = null
  /** What is laid into the stores, or was last: only this work may still write there. */
  building: { readonly id: string } | null = null

  constructor() {
    makeAutoObservable(
      this,
      { cachedTimeBlocks: false, loadedContent: false, building: observableRef },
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

  setCachedTimeBlocks(orderTaskId: number, blocks: readonly TimeBlock[]): void {
    this.cachedTimeBlocks = { orderTaskId, blocks: plainCopy(blocks) }
  }

  /** Gives the mark of this work; earlier work is no longer wanted. */
  begin(id: string): { readonly id: string } {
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
    this.cachedTimeBlocks = this.loadedContent = this.building = null
  }
}

export const SiteDiaryEditState = new SiteDiaryEditStateClass()
onSessionEnd(SiteDiaryEditState.clear)
