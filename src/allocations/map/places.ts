/*
 * Turns a project into places and points, and works out the frame for a map of them.
 * `placesOfInterest` gives the places, `mapPoints` joins these with the boundaries, and
 * `boundsCorners` and `centreOfPoints` both measure the result through `boxAround`. Without points
 * these two return `undefined`, by which a map knows it has nothing to show.
 */
import type { LatLngTuple } from 'leaflet'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'

type Project = NonNullable<LegacyAllocation['order']['project']>
type GeoMarker = Project['geo_markers'][number]

export interface MapPoint {
  latitude: number
  longitude: number
}

export interface MapPlace {
  id: number
  label: string
  geolocation: MapPoint
}

/** The project's own address among its places. */
export const projectAddressPlaceId = -1

/**
 * A type guard, so that after the filter the compiler knows each marker has a position.
 */
const hasPlace = (marker: GeoMarker): marker is GeoMarker & { geolocation: MapPoint } => !!marker.geolocation

/** The project's address first, where it has a position, then what was marked on its map. */
export function placesOfInterest(project: Project | null | undefined): MapPlace[] {
  if (!project) return []
  const { address, address_geolocation: position, geo_markers } = project
  // Tests the latitude by truth, so a missing position and a latitude of 0 both leave the address
  // out.
  const own = position?.latitude
    ? [
        {
          id: projectAddressPlaceId,
          label: address?.full_address || t('allocations.detail.location'),
          geolocation: position,
        },
      ]
    : []
  // Markers keep the order of the record, and one without a label gets an empty text.
  const marked = (geo_markers ?? [])
    .filter(hasPlace)
    .map(({ id, label, geolocation }) => ({ id, label: label ?? '', geolocation }))
  return [...own, ...marked]
}

/** What a map of the project has to show. */
export const mapPoints = (
  geofences: readonly { boundary: readonly MapPoint[] }[],
  places: readonly MapPlace[],
): MapPoint[] => [
  ...geofences.flatMap(({ boundary }) => boundary),
  ...places.map(({ geolocation }) => geolocation),
]

/**
 * Needs at least one point: `Math.min()` of nothing is Infinity. Both callers check for that
 * first.
 */
function boxAround(points: readonly MapPoint[]) {
  const latitudes = points.map(({ latitude }) => latitude)
  const longitudes = points.map(({ longitude }) => longitude)
  return {
    south: Math.min(...latitudes),
    north: Math.max(...latitudes),
    west: Math.min(...longitudes),
    east: Math.max(...longitudes),
  }
}

/**
 * Goes round the box from the south-west by way of the north, so neighbouring corners share a
 * side.
 */
export function boundsCorners(points: readonly MapPoint[]): LatLngTuple[] | undefined {
  if (points.length === 0) return undefined
  const { south, north, west, east } = boxAround(points)
  return [
    [south, west],
    [north, west],
    [north, east],
    [south, east],
  ]
}

export function centreOfPoints(points: readonly MapPoint[]): LatLngTuple | undefined {
  if (points.length === 0) return undefined
  const { south, north, west, east } = boxAround(points)
  // The middle of the box, not the mean of the points: latitudes 0, 0 and 3 give 1.5, not 1.
  return [(south + north) / 2, (west + east) / 2]
}
