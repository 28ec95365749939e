/*
 * Draws a boundary and a pin for each place on a map framed around their points. It holds no
 * state: the selected id comes in as a prop and only changes a pin's colour, and a tapped place
 * goes out through `onPlaceClick`. The remaining props pass straight to `MapView`.
 */
import { MapMarker } from '#/components/classic/MapMarker'
import { MapPolygon } from '#/components/classic/MapPolygon'
import { MapView, type MapViewProps } from '#/components/classic/MapView'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { boundsCorners, centreOfPoints, mapPoints, placesOfInterest } from './places'
import { pinOf } from './pins'

interface ProjectMapProps extends Pick<MapViewProps, 'scrollWheelZoom' | 'onclick'> {
  project: LegacyAllocation['order']['project'] | undefined
  selectedPlaceId?: number
  onPlaceClick: (id: number) => void
}

/** A project's boundary and places; nothing when it has neither. */
export function ProjectMap({ project, selectedPlaceId, onPlaceClick, ...view }: ProjectMapProps) {
  const geofences = project?.geofences ?? []
  const places = placesOfInterest(project)
  const points = mapPoints(geofences, places)
  // Missing exactly when there are no points, so the one check below covers a missing project as
  // well as an empty one.
  const centre = centreOfPoints(points)
  const boundary = geofences[0]?.boundary
  if (!centre) return null
  // `useBoundary` needs two points or more, as the corners around a single point all coincide and
  // span no area.
  return (
    <MapView
      {...view}
      centerPosition={centre}
      zoom={16}
      bounds={boundsCorners(points)}
      useBoundary={points.length > 1}
    >
      {boundary && boundary.length > 0 && (
        <MapPolygon
          polygon={{
            coordinates: boundary.map(({ latitude, longitude }) => ({ lat: latitude, lng: longitude })),
            markerRadius: 5,
          }}
        />
      )}
      {places.map(({ id, geolocation: { latitude, longitude } }) => (
        <MapMarker
          key={id}
          marker={[latitude, longitude]}
          myIcon={pinOf(id, id === selectedPlaceId)}
          onClick={() => onPlaceClick(id)}
        />
      ))}
    </MapView>
  )
}
