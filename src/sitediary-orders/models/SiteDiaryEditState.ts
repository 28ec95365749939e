import { makeAutoObservable, observableRef } from 'mobx'
import { plainCopy } from '#/offline/plainCopy'
import { tellOnce } from '#/state/edits'
import { onSessionEnd } from '#/util/sessionEnd'
import type { TimeBlock } from './TimeBlock'

interface CachedTimeBlocks {
  orderTaskId: number
  blocks: readonly TimeBlock[]
}

const CHANGED = 'siteDiary.changedByOther.message'
const HOURS = 'siteDiary.changedByOther.hours'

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
  tellOnce = tellOnce(CHANGED)
  /** Nobody's signature comes under hours that they have not seen. */
  tellHoursOnce = tellOnce(HOURS)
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
        tellOnce: false,
        tellHoursOnce: false,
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

  noteSigned(): void {
    this.signedCount++
  }

  setCachedTimeBlocks(orderTaskId: number, blocks: readonly TimeBlock[]): void {
    this.cachedTimeBlocks = { orderTaskId, blocks: plainCopy(blocks) }
  }

  /** Gives the mark of this work; earlier work is no longer wanted. */
  begin(id: string): { readonly id: string } {
    this.forgetEdit()
    this.isSiteDiaryInitialising = true
    this.building = { id }
    return this.building
  }

  /** Nobody waits for the diary any more. */
  giveUp(): void {
    this.isSiteDiaryInitialising = false
    this.building = null
  }

  private forgetEdit(): void {
    this.loadedContent = this.keptContent = null
    this.takenOut = []
    this.tellOnce = tellOnce(CHANGED)
    this.tellHoursOnce = tellOnce(HOURS)
  }

  clear(): void {
    this.giveUp()
    this.forgetEdit()
    this.isEditingSiteDiary = this.isSubmittingSiteDiary = false
    this.cachedTimeBlocks = null
  }
}

export const SiteDiaryEditState = new SiteDiaryEditStateClass()
onSessionEnd(SiteDiaryEditState.clear)
