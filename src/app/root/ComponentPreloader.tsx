import * as kit from '@ionic/react'
import { useState, type ComponentType } from 'react'

const plain = [
  kit.IonAvatar,
  kit.IonBadge,
  kit.IonButton,
  kit.IonCard,
  kit.IonCardContent,
  kit.IonCardHeader,
  kit.IonCardSubtitle,
  kit.IonCardTitle,
  kit.IonCheckbox,
  kit.IonChip,
  kit.IonFab,
  kit.IonFabButton,
  kit.IonFooter,
  kit.IonHeader,
  kit.IonIcon,
  kit.IonInput,
  kit.IonLabel,
  kit.IonNote,
  kit.IonProgressBar,
  kit.IonRange,
  kit.IonRow,
  kit.IonSearchbar,
  kit.IonSkeletonText,
  kit.IonSpinner,
  kit.IonText,
  kit.IonTextarea,
  kit.IonThumbnail,
  kit.IonTitle,
  kit.IonToggle,
] as ComponentType[]

/** Draws one of each kind of the kit's elements unseen, so that no screen has to wait for their first one. */
export function ComponentPreloader() {
  return (
    <div style={{ display: 'none' }} aria-hidden inert>
      <kit.IonContent>
        {plain.map((Kind, index) => (
          <Kind key={index} />
        ))}
        <kit.IonToolbar>
          <kit.IonButtons />
        </kit.IonToolbar>
        <kit.IonGrid>
          <kit.IonCol />
        </kit.IonGrid>
        <kit.IonList>
          <kit.IonListHeader />
          <kit.IonItemGroup>
            <kit.IonItemDivider />
            <kit.IonItemSliding>
              <kit.IonItem />
              <kit.IonItemOptions>
                <kit.IonItemOption />
              </kit.IonItemOptions>
            </kit.IonItemSliding>
          </kit.IonItemGroup>
        </kit.IonList>
        <kit.IonRadioGroup>
          <kit.IonRadio />
        </kit.IonRadioGroup>
        <kit.IonSegment>
          <kit.IonSegmentButton />
        </kit.IonSegment>
        <kit.IonSelect aria-label="-">
          <kit.IonSelectOption />
        </kit.IonSelect>
        <kit.IonAccordionGroup>
          <kit.IonAccordion />
        </kit.IonAccordionGroup>
        <kit.IonInfiniteScroll disabled>
          <kit.IonInfiniteScrollContent />
        </kit.IonInfiniteScroll>
      </kit.IonContent>
      <kit.IonToast isOpen={false} />
      <OpenedOnce Overlay={kit.IonActionSheet} />
      <OpenedOnce Overlay={kit.IonModal} />
    </div>
  )
}

type Overlay = typeof kit.IonActionSheet | typeof kit.IonModal

/** An overlay loads the rest of itself with its first opening; the class keeps that unseen. */
function OpenedOnce({ Overlay }: { Overlay: Overlay }) {
  const [isOpen, setOpen] = useState(true)
  const props = { isOpen, className: 'hide', onWillPresent: () => setOpen(false) }
  return (
    <Overlay {...props} showBackdrop={false}>
      <div />
    </Overlay>
  )
}
