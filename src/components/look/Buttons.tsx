/*
 * Shows the Ionic buttons, chips, badges and tabs in the variants listed here, with fixed sample
 * texts, so that their styling can be judged by eye. The buttons have no handlers; the tabs alone
 * react, by moving their selection through local state.
 */
import { IonBadge, IonButton, IonChip, IonSegment, IonSegmentButton, IonLabel } from '@ionic/react'
import { useState } from 'react'
import { Section } from './Section'

/**
 * Class name to label. The class is also the React key, and the chips appear in the order written
 * here. The timesheet classes are the ones in `timesheetStatusClassNames`; a class renamed there
 * must be renamed here too, as no type ties the two.
 */
const chips = {
  'allocation-status-new': 'New',
  'allocation-status-pending': 'Pending',
  'allocation-status-confirmed': 'Confirmed',
  'allocation-status-declined': 'Declined',
  'allocation-status-invoiced': 'Invoiced',
  'timesheet-status-started': 'Started',
  'timesheet-status-submitted': 'Submitted',
}

export function Buttons() {
  // As wide as the value in Ionic's change event, which may be missing. It starts with one of the
  // two segment values, so that a tab is selected from the first render.
  const [tab, setTab] = useState<string | number | undefined>('day')
  return (
    <>
      <Section title="Buttons">
        <div className="look-flow">
          <IonButton>Check in</IonButton>
          <IonButton fill="outline">Decline</IonButton>
          <IonButton fill="clear">Later</IonButton>
          <IonButton size="small">Retry</IonButton>
          <IonButton className="rounded" fill="outline">
            Add activity
          </IonButton>
          <IonButton className="floating rounded">Add break</IonButton>
          <IonButton disabled>Submit</IonButton>
          <IonButton color="danger">Delete</IonButton>
        </div>
        <IonButton expand="full">Sign and submit</IonButton>
      </Section>
      <Section title="Chips and badges">
        <div className="look-flow">
          {Object.entries(chips).map(([name, label]) => (
            <IonChip key={name} className={name}>
              {label}
            </IonChip>
          ))}
          <IonBadge>3</IonBadge>
          <IonBadge color="danger">12</IonBadge>
        </div>
      </Section>
      <Section title="Tabs">
        <IonSegment value={tab} onIonChange={(event) => setTab(event.detail.value)}>
          {['day', 'week'].map((value) => (
            <IonSegmentButton key={value} value={value}>
              <IonLabel>{value === 'day' ? 'My day' : 'This week'}</IonLabel>
            </IonSegmentButton>
          ))}
        </IonSegment>
      </Section>
    </>
  )
}
