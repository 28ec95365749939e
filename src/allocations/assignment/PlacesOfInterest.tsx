/*
 * Lists the places of a project under a heading and opens directions to the one that is tapped.
 * Without places nothing is drawn, not even the heading.
 */
import { IonIcon, IonItem, IonLabel, IonList } from '@ionic/react'
import { locationOutline } from 'ionicons/icons'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { t } from '#/foundation/texts/translator'
import { openDirections } from '#/state/media'
import './assignment.css'

interface Place {
  label: string | null
  coordinates: { latitude: number; longitude: number } | null
}

/** Gates, offices and the like; a tap leads there. */
export function PlacesOfInterest({ placesOfInterest }: { placesOfInterest?: readonly Place[] | null }) {
  if (!placesOfInterest?.length) return null
  // The position in the list serves as key, since a place has no id and labels may repeat or be
  // null. Of three places the first two have a line below them and the last has none. A place
  // without coordinates still gets its row, but a tap on it does nothing.
  return (
    <>
      <SectionHeader text={t('PlacesOfInterest')} />
      <IonList className="card-list">
        {placesOfInterest.map(({ label, coordinates }, place) => (
          <IonItem
            key={place}
            button
            detail={false}
            className="card-list-item"
            lines={place < placesOfInterest.length - 1 ? 'inset' : 'none'}
            onClick={() => coordinates && openDirections(coordinates.latitude, coordinates.longitude)}
          >
            <IonIcon
              icon={locationOutline}
              color="primary"
              size="small"
              className="assignment-place-icon"
              aria-hidden="true"
            />
            <IonLabel color="primary">{label}</IonLabel>
          </IonItem>
        ))}
      </IonList>
    </>
  )
}
