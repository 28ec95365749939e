import { useEffect, useState } from 'react'
import { t } from '#/foundation/texts/translator'
import { readDraft } from '#/state/formDrafts'
import { MessageService } from '#/util/MessageService'
import { emptyCompliance, type ComplianceValues } from './complianceValues'

const photoFields = ['attachment', 'secondaryAttachment'] as const

/** What was filled in before, or the empty form; nothing until the device has answered. */
export function useComplianceDraft(name: string): ComplianceValues | undefined {
  const [draft, setDraft] = useState<ComplianceValues>()
  useEffect(() => void readDraft<ComplianceValues>(name).then((stored) => setDraft(restore(stored))), [name])
  return draft
}

/** A photo whose upload was cut off is not there any more: the worker has to take it again, and is told so. */
function restore(stored: Partial<ComplianceValues> = {}): ComplianceValues {
  const values = { ...emptyCompliance, ...stored }
  for (const name of photoFields) {
    const photo = values[name]
    if (!photo || photo.s3Path) continue
    values[name] = null
    // Who comes back to the page is not looking yet: it stays until it is tapped.
    MessageService.addMessage({ variant: 'warning', text: t('image.upload.fail', photo.name) })
  }
  return values
}

export const photosOf = (values: ComplianceValues): string =>
  JSON.stringify(photoFields.map((name) => [values[name]?.name, values[name]?.s3Path]))
