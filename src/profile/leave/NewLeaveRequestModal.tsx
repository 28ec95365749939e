import { useState } from 'react'
import { FormSheet, useFormSheet } from '#/components/kit/FormSheet'
import { LeaveRequestForm, type LeaveRequestValues } from './LeaveRequestForm'
import { LeaveTypePicker } from './LeaveTypePicker'

interface NewLeaveRequestModalProps {
  isOpen: boolean
  onClose: () => void
  /** What was filled in before. */
  draft?: LeaveRequestValues
}

/** First the kind of leave, then the rest. */
export const NewLeaveRequestModal = ({ draft, ...sheet }: NewLeaveRequestModalProps) => (
  <FormSheet {...sheet}>
    <Steps draft={draft} />
  </FormSheet>
)

function Steps({ draft }: { draft?: LeaveRequestValues }) {
  const { cancel } = useFormSheet()
  const [leaveType, setLeaveType] = useState(draft?.leaveType)
  const [id] = useState(() => crypto.randomUUID())
  return leaveType ? (
    <LeaveRequestForm initialValues={draft ?? { leaveType, draft: id }} isBegun={!!draft} />
  ) : (
    <LeaveTypePicker onSelectLeaveType={setLeaveType} onCancel={cancel} />
  )
}
