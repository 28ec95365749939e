import { IonButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar } from '@ionic/react'
import { alertCircleOutline } from 'ionicons/icons'
import { openGlobalDialog } from '#/components/kit/openGlobalDialog'
import { t } from '#/foundation/texts/translator'
import type { OfflineAction, QueuedGraphOperation, QueuedOperation } from '#/offline/queue/queuedChange'
import { canBeCorrected, familyOf } from '#/offline/queue/recordFamilies'
import { type ChangeRef, contextOf } from '#/offline/queue/running'
import { FailedSyncItem, type FailedItemDetails } from './FailedSyncItem'
import { errorDisplayOf } from '#/data/useSyncBanner'

export interface FailedSyncModalProps {
  services: ChangeRef<QueuedOperation>[]
  graphServices: ChangeRef<QueuedGraphOperation>[]
  onClose: () => void
}

/** What the worker could not do, in the words of the button that did it. */
const deeds: Partial<Record<OfflineAction, string>> = {
  allocationConfirm: 'Confirm',
  allocationDecline: 'Decline',
  allocationCheckin: 'CheckInto',
  allocationCheckout: 'CheckOutOf',
}

function detailsOf(change: QueuedOperation): FailedItemDetails {
  const { action, errorMessages } = change
  const thing = t(familyOf(action).name)
  const deed = deeds[action]
  const message = deed
    ? t('offline.banner.failed.message.retryAction', `${t(deed)} ${thing}`)
    : t('offline.banner.failed.message.reviewItem', thing)
  return { actionType: canBeCorrected(change) ? 'review' : 'retry', message: errorMessages?.[0] ?? message }
}

/** What is given up is gone, so nobody does it with one tap. */
const discard = (change: ChangeRef, thing: string) =>
  openGlobalDialog({
    header: t('dialog.confirmDelete'),
    message: t('message.areYouSureDelete', thing),
    secondaryMessage: t('dialog.deleteSecondary'),
    icon: { icon: alertCircleOutline, color: 'danger' },
    primaryButton: { text: t('dialog.delete'), onClick: () => change.send({ type: 'MANUALLY_DISCARDED' }) },
    secondaryButton: { text: t('dialog.cancel') },
  })

/** The changes that did not reach the server: each can be corrected or sent again, or given up. */
export function FailedSyncModal({ services, graphServices, onClose }: FailedSyncModalProps) {
  const count = services.length + graphServices.length
  return (
    <>
      <IonHeader>
        <IonToolbar>
          <IonButtons slot="start">
            <IonButton fill="clear" onClick={onClose}>
              {t('Close')}
            </IonButton>
          </IonButtons>
          <IonTitle>{t(`sync.modal.header${count > 1 ? '.multi' : ''}`, count)}</IonTitle>
        </IonToolbar>
      </IonHeader>
      <IonContent>
        {services.map((change) => {
          const operation = contextOf(change)
          const { queueId, title, action } = operation
          return (
            <FailedSyncItem
              key={queueId}
              title={title}
              itemDetails={detailsOf(operation)}
              onDiscard={() => discard(change, t(familyOf(action).name))}
              onReview={() => change.send({ type: 'FIX' })}
              closeModal={onClose}
            />
          )
        })}
        {graphServices.map((change) => {
          const display = errorDisplayOf(change)
          const { queueId, errorMessages } = contextOf(change)
          return (
            display && (
              <FailedSyncItem
                key={queueId}
                title={display.title}
                itemDetails={{ actionType: 'review', message: errorMessages?.[0] ?? display.message }}
                onDiscard={() => discard(change, display.thing)}
                onReview={() => change.send({ type: 'MANUALLY_SELECTED' })}
                closeModal={onClose}
              />
            )
          )
        })}
      </IonContent>
    </>
  )
}
