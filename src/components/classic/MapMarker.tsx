import type { LatLngTuple, PointTuple } from 'leaflet'
import markerPicture from 'leaflet/dist/images/marker-icon.png'
import { useSteady } from '#/foundation/hooks'
import { useMapLayer } from './LeafletMap'

/** The tip of the pin: pixels from the picture's top left corner. */
export const markerIconAnchor: PointTuple = [13, 40]

export interface MarkerIcon {
  iconUrl: string
  iconAnchor?: PointTuple
}

export interface MapMarkerProps {
  /** Latitude and longitude. */
  marker: LatLngTuple
  /** The app's pin without it. */
  myIcon?: MarkerIcon
  onClick?: () => void
}

const pin: MarkerIcon = { iconUrl: markerPicture, iconAnchor: markerIconAnchor }

export function MapMarker({ marker, myIcon = pin, onClick }: MapMarkerProps) {
  const click = useSteady(onClick)
  useMapLayer(
    (leaflet) =>
      leaflet
        .marker(marker, { icon: leaflet.icon(myIcon), interactive: !!click })
        .on('click', () => click?.()),
    [marker, myIcon, !!click],
  )
  return null
}
