/*
 * Shows a day picker, an activity picker and a picture slider without a server. The Apollo client
 * provided around them has a link that answers from an array in memory, so queries made below it
 * still pass through a real cache. `open` names the modal that is shown, and dismissing, going
 * back and selecting all end in `close`.
 */
import { ApolloClient, ApolloLink, InMemoryCache, Observable } from '@apollo/client'
import { ApolloProvider } from '@apollo/client/react'
import { IonButton, IonModal } from '@ionic/react'
import { DateTime } from 'luxon'
import { useState } from 'react'
import { Section } from './Section'
import { ActivityPicker } from '../kit/ActivityPicker'
import { DayPickerButton } from '../kit/DayPickerButton'
import { ImageSlider } from '../kit/ImageSlider'
import { samplePicture } from './samplePicture'

/**
 * The order matters: a position becomes the id, the sort order and the choice of unit. The
 * recommended 'activity-2' and 'activity-0' are therefore Formwork and Concrete pour.
 */
const names = [
  'Concrete pour',
  'Curing',
  'Formwork',
  'Excavation',
  'Steel fixing',
  'Traffic control',
  'Break',
]
/**
 * Odd positions get a unit: Curing (1), Excavation (3) and Traffic control (5). `__typename` and
 * `id` together let the cache keep each activity as a record of its own.
 */
const activities = names.map((name, at) => ({
  __typename: 'Activity',
  id: `activity-${at}`,
  activityId: at,
  name,
  sortOrder: at,
  isPayable: true,
  isSystem: name === 'Break',
  unitOfMeasureLabel: at % 2 ? 'm³' : null,
  externalId: at === 3 ? 'EX-40' : null,
  projects: [],
}))

/** Answers from the few records above. */
const link = new ApolloLink(
  ({ variables: { search = '', activityIds, excludeActivityIds } }) =>
    new Observable((observer) => {
      // A variable that is left out doesn't narrow the result, but an empty `activityIds` finds
      // nothing, as an empty array is truthy. Searching "CON" finds Concrete pour and Traffic
      // control.
      const found = activities.filter(
        ({ id, name }) =>
          name.toLowerCase().includes(search.toLowerCase()) &&
          (!activityIds || activityIds.includes(id)) &&
          !excludeActivityIds?.includes(id),
      )
      const edges = found.map((node) => ({ __typename: 'ActivityEdge', cursor: node.id, node }))
      const pageInfo = { __typename: 'PageInfo', hasNextPage: false, endCursor: null }
      // The days lie in the current month, whichever month the query asks about.
      const days = [2, 9, 16].map((day) => DateTime.now().set({ day }).toFormat('yyyy-MM-dd'))
      // The link doesn't look at the operation, so each answer carries both fields; the cache
      // takes those that the query selects.
      observer.next({
        data: {
          activities: { __typename: 'ActivityConnection', edges, pageInfo },
          workerCalendar: { __typename: 'WorkerCalendar', trackingAllocations: days },
        },
      })
      observer.complete()
    }),
)
/**
 * Made once for the module, so the cache outlives a remount of `PickerLook`.
 */
const client = new ApolloClient({
  link,
  cache: new InMemoryCache(),
  defaultOptions: { watchQuery: { errorPolicy: 'all' }, mutate: { errorPolicy: 'all' } },
})

export function PickerLook() {
  // One value for both modals, so that they are never asked to be open together.
  const [open, setOpen] = useState<'activities' | 'pictures' | null>(null)
  const [day, setDay] = useState<DateTime>(() => DateTime.now())
  const close = () => setOpen(null)
  return (
    <ApolloProvider client={client}>
      <Section title="Pickers">
        <div className="look-flow">
          <DayPickerButton date={day} onDateChange={setDay} />
          <IonButton onClick={() => setOpen('activities')}>Activities</IonButton>
          <IonButton onClick={() => setOpen('pictures')}>Pictures</IonButton>
        </div>
        <IonModal isOpen={open === 'activities'} onDidDismiss={close}>
          <ActivityPicker
            viewContext="modal"
            recommendedActivityIds={['activity-2', 'activity-0']}
            confirmSelect="Start"
            showUnits
            onBack={close}
            onSelect={close}
          />
        </IonModal>
        <IonModal isOpen={open === 'pictures'} onDidDismiss={close}>
          <ImageSlider
            images={[1, 2, 3].map((at) => ({ url: samplePicture, filename: `Picture ${at}` }))}
            initialImageIndex={1}
            onBack={close}
          />
        </IonModal>
      </Section>
    </ApolloProvider>
  )
}
