import { useState } from 'react'
import { FormSheet, useFormSheet } from '#/components/kit/FormSheet'
import type { LeaveRequestTypeFragment } from '#/data/dashboard/documents'
import { LeaveRequestForm } from './LeaveRequestForm'
import { LeaveTypePicker } from './LeaveTypePicker'

interface NewLeaveRequestModalProps {
  isOpen: boolean
  onClose: () => void
}

/** First the kind of leave, then the rest. */
export const NewLeaveRequestModal = (props: NewLeaveRequestModalProps) => (
  <FormSheet {...props}>
    <Steps />
  </FormSheet>
)

function Steps() {
  const { cancel } = useFormSheet()
  const [leaveType, setLeaveType] = useState<LeaveRequestTypeFragment>()
  return leaveType ? (
    <LeaveRequestForm initialValues={{ leaveType }} />
  ) : (
    <LeaveTypePicker onSelectLeaveType={setLeaveType} onCancel={cancel} />
  )
}
