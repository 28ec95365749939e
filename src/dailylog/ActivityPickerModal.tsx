import { IonModal } from '@ionic/react'
import { useRef } from 'react'
import { ActivityPicker } from '#/components/kit/ActivityPicker'
import { useHasOpened } from '#/components/kit/useHasOpened'
import type { ActivityEntityFragment } from '#/data/dashboard/documents'
import { usePageElement } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'

interface ActivityPickerModalProps {
  isOpen: boolean
  /** In the order to show them. Asked for when the picker opens. */
  getRecommendedIds: () => readonly string[]
  defaultActivity?: ActivityEntityFragment
  /** The picker is closed by then. */
  onStart: (activity: ActivityEntityFragment) => void
  onClose: () => void
}

/** Lets the worker choose what to start now. */
export function ActivityPickerModal({ isOpen, onClose, ...props }: ActivityPickerModalProps) {
  const presentingElement = usePageElement()
  const hasOpened = useHasOpened(isOpen)
  if (!hasOpened) return null
  return (
    <IonModal isOpen={isOpen} presentingElement={presentingElement} onDidDismiss={onClose}>
      <Picker {...props} onClose={onClose} />
    </IonModal>
  )
}

/** The kit draws the inside of a modal only while it is open. */
function Picker({
  getRecommendedIds,
  defaultActivity,
  onStart,
  onClose,
}: Omit<ActivityPickerModalProps, 'isOpen'>) {
  const hasChosen = useRef(false)
  return (
    <ActivityPicker
      viewContext="modal"
      onBack={onClose}
      recommendedActivityIds={getRecommendedIds()}
      defaultActivity={defaultActivity}
      confirmSelect={t('Start')}
      onSelect={(activity) => {
        // It can still be tapped while it slides away.
        if (hasChosen.current) return
        hasChosen.current = true
        onClose()
        onStart(activity)
      }}
    />
  )
}
