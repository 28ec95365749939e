import {
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonIcon,
  IonModal,
  IonSkeletonText,
  IonTitle,
  IonToolbar,
} from '@ionic/react'
import { chevronBack } from 'ionicons/icons'
import { Banner } from '#/components/kit/Banner'
import { useHasOpened } from '#/components/kit/useHasOpened'
import { useScrollMemory } from '#/components/kit/useScrollMemory'
import { usePageElement } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useKeptState } from '#/state/navigation/useKeptState'
import { MyDayList } from './MyDayList'
import type { SupervisorShift } from './supervisorShifts'
import './OtherOrders.css'

interface OtherOrdersProps {
  /** "YYYY-MM-DD" */
  date: string
  shifts: readonly SupervisorShift[]
}

/** Keeps the place of the notice: nothing moves when it comes. */
export const OtherOrdersSkeleton = () => <IonSkeletonText animated className="other-orders-skeleton" />

/**
 * Tells a project's supervisor of orders in which they have no shift, and lists them on a tap. Stands also while there are
 * none: a fresh answer must not close the list.
 */
export function OtherOrders({ date, shifts }: OtherOrdersProps) {
  // Who comes to a new My Day finds the day, not the list over it.
  const isBack = RouteStore.lastAction !== 'push'
  const [{ isOpen }, change] = useKeptState('OtherOrders', { isOpen: false }, isBack)
  const hasOpened = useHasOpened(isOpen)
  const presentingElement = usePageElement()
  const close = () => change({ isOpen: false })
  return (
    <>
      {shifts.length > 0 && (
        <Banner
          displayType="inline"
          messageType="info"
          primaryText={t('shifts.banner')}
          onClick={() => change({ isOpen: true })}
        />
      )}
      {hasOpened && (
        <IonModal isOpen={isOpen} presentingElement={presentingElement} onDidDismiss={close}>
          <IonHeader>
            <IonToolbar>
              <IonButtons slot="start">
                <IonButton className="temp-back-button" aria-label={t('error.back')} onClick={close}>
                  <IonIcon slot="icon-only" icon={chevronBack} />
                </IonButton>
              </IonButtons>
              <IonTitle>{t('shifts.otherHeader')}</IonTitle>
            </IonToolbar>
          </IonHeader>
          <OrderList date={date} shifts={shifts} />
        </IonModal>
      )}
    </>
  )
}

function OrderList({ date, shifts }: OtherOrdersProps) {
  const content = useScrollMemory(true)
  return (
    <IonContent ref={content}>
      <div className="other-orders">
        <p>{t('shifts.supportingText')}</p>
        <MyDayList date={date} shifts={shifts} />
      </div>
    </IonContent>
  )
}
