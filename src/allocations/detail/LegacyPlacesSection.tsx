import { LocationRow } from '#/components/classic/LocationRow'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { RouteStore } from '#/state/navigation/RouteStore'
import { placesOfInterest } from '../map/places'
import { trackAllocationEvent } from '../operations/trackAllocationEvent'
import './detail.css'

export function LegacyPlacesSection({ allocation: { id, order } }: { allocation: LegacyAllocation }) {
  const open = (markerId: number) => {
    trackAllocationEvent('Allocation View', 'Place of Interest Label Clicked')
    RouteStore.push('/allocation/:id/map/:markerId?', { id, markerId })
  }
  return (
    <div className="allocation-places">
      {placesOfInterest(order?.project).map((place) => (
        <LocationRow
          key={place.id}
          geoMarker={place}
          onLabelClick={open}
          onGetDirectionClickEvent={{ view: 'Allocation View', action: 'Get Direction Clicked' }}
        />
      ))}
    </div>
  )
}
