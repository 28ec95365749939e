import { useEffect, useState } from 'react'
import { useIsHere, useToast } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { forgetDraft, readDraft } from '#/state/formDrafts'
import type { LeaveRequestValues } from './LeaveRequestForm'

export const LEAVE_DRAFT = 'leave'

export interface LeaveDraft extends LeaveRequestValues {
  /** A photo was on its way. */
  isUploading: boolean
}

/** The sheet for a new request. It is open again when the page was loaded anew behind it. */
export function useNewLeave() {
  const toast = useToast()
  const isHere = useIsHere()
  const [isOpen, setOpen] = useState(false)
  const [draft, setDraft] = useState<LeaveRequestValues>()
  useEffect(() => {
    void readDraft<LeaveDraft>(LEAVE_DRAFT).then((stored) => {
      if (!isHere() || !stored?.leaveType) return
      const { isUploading, leaveType, draft: id = crypto.randomUUID(), ...values } = stored
      if (isUploading) toast.error(t('myprofiles.detailedLeaveRequest.attachment.error'))
      setDraft({ leaveType, draft: id, ...values })
      setOpen(true)
    })
  }, [toast, isHere])
  return {
    isOpen,
    draft,
    open: () => setOpen(true),
    close: () => {
      void forgetDraft(LEAVE_DRAFT)
      setDraft(undefined)
      setOpen(false)
    },
  }
}
