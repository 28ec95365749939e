import { isLacking, joinSaid, toKnown, type Said } from '#/data/queryapi/offline/formEdits'
import type { FormResult } from '#/data/queryapi/records'
import {
  translateToFormResult,
  type FieldMetadata,
  type FormAnswers,
  type FormValueMap,
} from '#/forms-engine'
import { storageService } from '#/offline/storageService'
import { arePicturesComing } from '#/state/media'
import { inThisSession, whileSessionLasts } from '#/state/session'
import type { AttachmentUploads } from '../attachments/AttachmentUploads'
import { decideOn } from '../results/decideOn'

/** What is being corrected of a submitted result, and what the server had when that began. */
type Correction = FormAnswers & { known: Said }

/** After the last keystroke. */
const KEEP_MS = 1000

async function store(id: number, correction: Correction | undefined): Promise<void> {
  const change = (stored: unknown) => ({ ...Object(stored), [id]: correction }) as object
  try {
    await whileSessionLasts((here) => here(storageService.changeItem('form_corrections', change)))
  } catch (error) {
    // Such as a full device: the page still has it.
    console.warn('[gt]: A correction could not be kept:', error)
  }
}

/** The result as it was being corrected when its page ended, over what others have made of it since; nothing without a correction. */
export async function findCorrected(result: FormResult): Promise<FormResult | undefined> {
  const here = inThisSession()
  const kept = (await here(storageService.getItem('form_corrections', {})))[result.id]
  if (!kept) return undefined
  const { known: before, ...own } = kept as Correction
  const edit = { before, own, newest: result }
  const { contested } = joinSaid(edit)
  // It has arrived, though the page did not hear of it.
  if (contested.length === 0 && !isLacking(edit)) return void (await here(store(result.id, undefined)))
  const areTheirs = contested.length > 0 && (await here(decideOn(result.form)(contested)))
  return { ...result, ...joinSaid(edit, areTheirs).said } as FormResult
}

/** Keeps a correction on the device until it is handed in or given up: a phone may end the page behind its camera. */
export class CorrectionKeeper {
  private value: FormValueMap | undefined
  private kept: FormValueMap | undefined
  private keeping: ReturnType<typeof setTimeout> | undefined

  constructor(
    private readonly result: FormResult,
    private readonly uploads: AttachmentUploads,
  ) {}

  change(value: FormValueMap): void {
    this.value = value
    clearTimeout(this.keeping)
    // Photos can't be typed anew.
    this.keeping = setTimeout(this.keep, arePicturesComing() ? 0 : KEEP_MS)
  }

  keep = async (): Promise<void> => {
    clearTimeout(this.keeping)
    const { value, result } = this
    if (!value || value === this.kept) return
    this.kept = value
    const answers = translateToFormResult(value, (result.form.display_meta?.fields ?? []) as FieldMetadata[])
    const result_data = this.uploads.withPaths(answers.result_data)
    await store(result.id, { ...answers, result_data, known: toKnown(result) })
  }

  /** In its place another tab may have kept one, or given it up. */
  keepAgain = (): Promise<void> => {
    this.kept = undefined
    return this.keep()
  }

  async forget(): Promise<void> {
    clearTimeout(this.keeping)
    this.value = undefined
    await store(this.result.id, undefined)
  }
}
