import { IonButton, IonButtons, IonHeader, IonIcon, IonModal, IonTitle, IonToolbar } from '@ionic/react'
import { chevronBack } from 'ionicons/icons'
import { useState, type ReactNode } from 'react'
import { useStatusBarStyle } from '#/device/useStatusBarStyle'
import { PageElementContext, usePageElement } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { usePicturesComing } from '#/state/media'
import { useHasOpened } from './useHasOpened'
import './Sheet.css'

export interface SheetProps {
  isOpen: boolean
  /** However it was closed: by its own buttons, a swipe or the way back. */
  onClose: () => void
  /** Asked before each way to close it: a false answer keeps it open. */
  canDismiss?: () => Promise<boolean>
  children: ReactNode
}

const markLeaving =
  (isLeaving: boolean) =>
  ({ target }: Event) =>
    (target as HTMLElement).classList.toggle('leaving', isLeaving)

/** A card over the page that can be swiped away. Its content begins anew with each opening. */
export function Sheet({ isOpen, onClose, canDismiss, children }: SheetProps) {
  const presentingElement = usePageElement()
  const [element, setElement] = useState<HTMLElement | null>(null)
  useStatusBarStyle(isOpen)
  return (
    useHasOpened(isOpen) && (
      <IonModal
        ref={setElement}
        isOpen={isOpen}
        presentingElement={presentingElement}
        canDismiss={canDismiss ?? true}
        onWillPresent={markLeaving(false)}
        onWillDismiss={markLeaving(true)}
        onDidDismiss={onClose}
      >
        {/* A sheet that is opened from here lies over this one. */}
        <PageElementContext value={element ?? undefined}>{children}</PageElementContext>
      </IonModal>
    )
  )
}

export interface SheetHeaderProps {
  title: string
  onBack?: () => void
  /** In place of the arrow. */
  backText?: string
  /** Buttons at the end, which send what the sheet holds. They wait for pictures that are on their way to it. */
  actions?: ReactNode
  /** A second toolbar. */
  children?: ReactNode
}

export function SheetHeader({ title, onBack, backText, actions, children }: SheetHeaderProps) {
  const isWaiting = usePicturesComing()
  return (
    <IonHeader>
      <IonToolbar>
        <IonButtons slot="start">
          {backText ? (
            <IonButton fill="clear" color="primary" onClick={onBack}>
              {backText}
            </IonButton>
          ) : (
            <IonButton
              fill="clear"
              className="temp-back-button"
              aria-label={t('error.back')}
              onClick={onBack}
            >
              <IonIcon slot="icon-only" icon={chevronBack} />
            </IonButton>
          )}
        </IonButtons>
        <IonTitle role="heading" aria-level={1} className="headline-4">
          <span className="two-row-word-wrap">{title}</span>
        </IonTitle>
        {actions && (
          <IonButtons slot="end" inert={isWaiting}>
            {actions}
          </IonButtons>
        )}
      </IonToolbar>
      {children}
    </IonHeader>
  )
}
