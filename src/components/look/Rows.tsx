/*
 * Lays out Ionic inputs, list rows and a card with fixed text, so that their styling can be
 * checked in one place. It has no state and no handlers: what is typed or toggled stays inside the
 * control. Several elements carry class names such as `selected`, `shadow` and `no-results-text`,
 * and no stylesheet is imported here, so the page around them has to bring the styles.
 */
import {
  IonAvatar,
  IonCard,
  IonCardContent,
  IonCardHeader,
  IonCardSubtitle,
  IonCardTitle,
  IonInput,
  IonItem,
  IonItemDivider,
  IonLabel,
  IonList,
  IonListHeader,
  IonNote,
  IonSearchbar,
  IonSkeletonText,
  IonTextarea,
  IonToggle,
} from '@ionic/react'
import { Section } from './Section'

/**
 * The state of a row is told by class names alone: `selected` for the chosen one, and
 * `border-color-error` next to the two `card-list-item` classes for the one in error. The skeleton
 * row has neither `button` nor `detail`, since it stands for content that is still to come and
 * can't be opened.
 */
export function Rows() {
  return (
    <>
      <Section title="Inputs">
        <IonSearchbar placeholder="Search workers, assets, orders and everything else" />
        <div className="card-list">
          <IonItem>
            <IonInput label="Hours" type="number" value={8} />
          </IonItem>
          <IonItem>
            <IonInput label="Order name" type="text" value="Bridge deck" />
          </IonItem>
          <IonItem>
            <IonToggle>Save photos to the gallery</IonToggle>
          </IonItem>
        </div>
        <p className="list-caption caption">A caption under a field</p>
        <IonTextarea className="textarea" placeholder="Comments" autoGrow />
      </Section>
      <Section title="Rows">
        <IonList>
          <IonListHeader>
            <IonLabel>List header</IonLabel>
          </IonListHeader>
          <IonItemDivider>
            <IonLabel>Monday, 4 May</IonLabel>
          </IonItemDivider>
          <IonItem button detail>
            <IonAvatar slot="start">JS</IonAvatar>
            <IonLabel>
              Jo Sand
              <p>Crane operator</p>
              <IonNote>07:00 to 15:30</IonNote>
            </IonLabel>
          </IonItem>
          <IonItem button detail className="selected">
            <IonLabel>The chosen row</IonLabel>
          </IonItem>
          <IonItem button detail className="card-list-item card-list-item-border border-color-error">
            <IonLabel>A row in error</IonLabel>
          </IonItem>
          <IonItem className="shadow">
            <IonSkeletonText animated className="medium" />
          </IonItem>
        </IonList>
        <IonCard>
          <IonCardHeader>
            <IonCardTitle>Bridge deck, north side</IonCardTitle>
            <IonCardSubtitle>Timesheet 1024</IonCardSubtitle>
          </IonCardHeader>
          <IonCardContent>Concrete pour and curing, with two breaks.</IonCardContent>
        </IonCard>
        <p className="no-results-text">No items found</p>
      </Section>
    </>
  )
}
