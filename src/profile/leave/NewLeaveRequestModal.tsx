import { useRef, useState } from 'react'
import { ConfirmCancelDialog } from '#/components/kit/ConfirmCancelDialog'
import { Sheet } from '#/components/kit/Sheet'
import type { LeaveRequestTypeFragment } from '#/data/dashboard/documents'
import { LeaveRequestForm } from './LeaveRequestForm'
import { LeaveTypePicker } from './LeaveTypePicker'

interface NewLeaveRequestModalProps {
  isOpen: boolean
  onClose: () => void
}

/** First the kind of leave, then the rest. However it is closed, what was typed is given up only when the worker says so. */
export function NewLeaveRequestModal({ isOpen, onClose }: NewLeaveRequestModalProps) {
  const hasChanges = useRef(false)
  const [isAsking, setAsking] = useState(false)

  const mayClose = () => {
    setAsking(hasChanges.current)
    return !hasChanges.current
  }
  const close = () => {
    hasChanges.current = false
    setAsking(false)
    onClose()
  }
  return (
    <>
      <Sheet isOpen={isOpen} onClose={close} canDismiss={async () => mayClose()}>
        <Steps
          onCancel={() => mayClose() && close()}
          onDone={close}
          onChange={(isChanged) => {
            hasChanges.current = isChanged
          }}
        />
      </Sheet>
      <ConfirmCancelDialog
        isOpen={isAsking}
        onConfirm={close}
        onCancel={() => setAsking(false)}
        onDidDismiss={() => setAsking(false)}
      />
    </>
  )
}

interface StepsProps {
  onCancel: () => void
  onDone: () => void
  onChange: (isChanged: boolean) => void
}

function Steps({ onCancel, ...form }: StepsProps) {
  const [leaveType, setLeaveType] = useState<LeaveRequestTypeFragment>()
  return leaveType ? (
    <LeaveRequestForm initialValues={{ leaveType }} onCancel={onCancel} {...form} />
  ) : (
    <LeaveTypePicker onSelectLeaveType={setLeaveType} onCancel={onCancel} />
  )
}
