import { useEffect, useRef, useState } from 'react'
import { t } from '#/foundation/texts/translator'
import { storageService } from '#/offline/storageService'
import { MessageService } from '#/util/MessageService'
import { emptyCompliance, type ComplianceValues } from './complianceValues'

/*
 * The camera takes so much of a phone's memory that the page may be loaded anew behind it: what was filled in so far
 * waits on the device.
 */

const KEY = 'compliance_drafts'
type Drafts = Record<string, ComplianceValues | undefined>

/** Typing writes only when it comes to rest: the photos go along each time. */
const SETTLED_MS = 500

const change = (name: string, draft: ComplianceValues | undefined) =>
  storageService
    .changeItem(KEY, (stored) => ({ ...Object(stored), [name]: draft }) as Drafts)
    // The storage has told the worker.
    .catch((error: unknown) => console.error('[gt]: Unable to keep a draft:', error))

export const forgetDraft = (name: string) => change(name, undefined)

/** What was filled in before, or the empty form; nothing until the device has answered. */
export function useDraft(name: string): ComplianceValues | undefined {
  const [draft, setDraft] = useState<ComplianceValues>()
  useEffect(() => {
    const take = (stored: Partial<ComplianceValues> = {}) => setDraft(restore(stored))
    storageService.getItem(KEY, {}).then(
      (drafts) => take(drafts[name]),
      () => take(),
    )
  }, [name])
  return draft
}

/** A photo whose upload was cut off is not there any more: the worker has to take it again, and is told so. */
function restore(stored: Partial<ComplianceValues>): ComplianceValues {
  const values = { ...emptyCompliance, ...stored }
  for (const name of ['attachment', 'secondaryAttachment'] as const) {
    const photo = values[name]
    if (!photo || photo.s3Path) continue
    values[name] = null
    MessageService.addMessage({ variant: 'error', text: t('image.upload.fail', photo.name) })
  }
  return values
}

export function KeepDraft({ name, values }: { name: string; values: ComplianceValues }) {
  const first = useRef(values)
  const { attachment, secondaryAttachment } = values
  const kept = useRef([attachment, secondaryAttachment])
  useEffect(() => {
    if (values === first.current) return
    const hasNewPhoto = kept.current[0] !== attachment || kept.current[1] !== secondaryAttachment
    kept.current = [attachment, secondaryAttachment]
    if (hasNewPhoto) return void change(name, values)
    const settling = setTimeout(() => void change(name, values), SETTLED_MS)
    return () => clearTimeout(settling)
  }, [name, values, attachment, secondaryAttachment])
  return null
}
