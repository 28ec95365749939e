/*
 * Draws a polygon and a circle on each corner as one group, so that they come and go together.
 */
import type { LatLngLiteral } from 'leaflet'
import { useMapLayer } from './LeafletMap'

export interface MapPolygonProps {
  /**
   * The radius is in screen pixels, so the corner marks keep their size at every zoom. Changed
   * coordinates or another radius rebuild the whole group.
   */
  polygon: { coordinates: LatLngLiteral[]; markerRadius: number }
}

/** The boundary of a site, its corners marked. */
export function MapPolygon({ polygon: { coordinates, markerRadius } }: MapPolygonProps) {
  useMapLayer(
    (leaflet) =>
      leaflet.featureGroup([
        leaflet.polygon(coordinates),
        ...coordinates.map((corner) =>
          leaflet.circleMarker(corner, {
            radius: markerRadius,
            color: 'white',
            fillColor: '#3388ff',
            fillOpacity: 1,
          }),
        ),
      ]),
    [coordinates, markerRadius],
  )
  return null
}
