/*
 * Shows a `Page` with toolbar, footer and a list, and lets its states be tried. The segmented
 * control inside the page writes `state`, from which `loading` and `missing` follow on the next
 * render. A refresh loads nothing: its promise resolves after one second.
 */
import { IonButton, IonItem, IonLabel, IonList, IonToolbar } from '@ionic/react'
import { useState } from 'react'
import { Page } from '../kit/Page'
import { SegmentedControl } from '../kit/SegmentedControl'
import { Section } from './Section'

/**
 * 'content' is checked nowhere: it just leaves `loading` and `missing` false.
 */
const states = [
  { value: 'content', label: 'Content' },
  { value: 'loading', label: 'Loading' },
  { value: 'missing', label: 'Missing' },
]
/**
 * The names serve as React keys too, so they must stay distinct.
 */
const workers = ['Ana Cole', 'Ben Hart', 'Chloe Marsh', 'Dan Price', 'Eve Stone', 'Finn Doyle', 'Grace Lund']

/** The frame of a screen, in a box of its own. */
export function PageLook() {
  // One string holds the choice, so loading and missing can't both be on.
  const [state, setState] = useState('content')
  return (
    <Section title="A page">
      <div className="look-phone">
        <Page
          title="Crew"
          actions={<IonButton>Add</IonButton>}
          toolbar={
            <IonToolbar>
              <SegmentedControl options={states} value={state} onChange={setState} />
            </IonToolbar>
          }
          onRefresh={() => new Promise((resolve) => setTimeout(resolve, 1000))}
          loading={state === 'loading'}
          missing={state === 'missing' && 'Unable to load the crew'}
          footer={
            <>
              <p className="caption">Only signed timesheets are sent</p>
              <IonButton fill="clear">Save</IonButton>
              <IonButton>Submit</IonButton>
            </>
          }
        >
          <IonList>
            {workers.map((name) => (
              <IonItem key={name}>
                <IonLabel>{name}</IonLabel>
              </IonItem>
            ))}
          </IonList>
        </Page>
      </div>
    </Section>
  )
}
