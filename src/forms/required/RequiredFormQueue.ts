import { t } from '#/foundation/texts/translator'
import { onSessionEnd } from '#/util/sessionEnd'

export interface UnfilledForm {
  form: { id: number; title: string }
  /** What the worker has of it already. */
  formResult?: { id: number; in_progress?: boolean } | null
}

export interface RequiredFormEntry extends UnfilledForm {
  allocationId: number
}

/** What the forms are required for. */
export type SubmitType = 'timesheet' | 'checkout' | 'docket'

/** The forms that a worker has to fill in, one after the other, before they may go on. */
class RequiredFormQueueClass {
  private entries: readonly RequiredFormEntry[] = []
  private place = 0
  submitType: SubmitType | undefined
  docketId: number | undefined
  /** Which of them wait for the worker by now. Null when that can't be had, of which they have read. */
  findAgain: (() => Promise<readonly UnfilledForm[] | null>) | undefined
  /** In place of the usual way on, and back. */
  onSubmitted: ((next: RequiredFormEntry | undefined) => void) | undefined
  onBack: (() => void) | undefined

  setFormList(entries: readonly RequiredFormEntry[]): void {
    this.entries = entries
    this.place = 0
  }

  setSubmitType(type: SubmitType): void {
    this.submitType = type
  }

  setDocketId(id: number): void {
    this.docketId = id
  }

  getNextForm(): RequiredFormEntry | undefined {
    return this.entries[this.place++]
  }

  get hasNext(): boolean {
    return this.place < this.entries.length
  }

  /** Of those to come only what is still `unfilled`: the worker may have handed in others on another device. */
  keepOnly(unfilled: readonly UnfilledForm[]): void {
    const toCome = this.entries.slice(this.place).flatMap((entry) => {
      const now = unfilled.find(({ form }) => form.id === entry.form.id)
      return now ? { ...entry, ...now } : []
    })
    this.entries = [...this.entries.slice(0, this.place), ...toCome]
  }

  /** With the one that `getNextForm` gave last. */
  get formsToFill(): readonly RequiredFormEntry[] {
    return this.entries.slice(Math.max(0, this.place - 1))
  }

  get allocationIds(): number[] {
    return this.entries.map(({ allocationId }) => allocationId)
  }

  /** The docket's id stays until another takes its place. */
  clearStore(): void {
    this.setFormList([])
    this.submitType = this.findAgain = this.onSubmitted = this.onBack = undefined
  }
}

export const RequiredFormQueue = new RequiredFormQueueClass()

onSessionEnd(() => {
  RequiredFormQueue.clearStore()
  RequiredFormQueue.docketId = undefined
})

/** "A, B and C are required." */
export function getRequiredFormsMessage(entries: readonly Pick<RequiredFormEntry, 'form'>[]): string {
  const titles = [...new Set(entries.map(({ form }) => form.title))]
  const last = titles.pop() ?? ''
  return titles.length === 0
    ? t('allocations.formRequiredSingle', last)
    : t('allocations.formRequiredMultiple', `${titles.join(', ')} ${t('and')} ${last}`)
}
