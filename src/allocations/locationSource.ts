interface Coordinates {
  latitude: number
  longitude: number
}

interface Place {
  coordinates?: Coordinates | null
  address?: string | null
}

export const toLatLng = (coordinates: Coordinates | null | undefined): [number, number] | null =>
  coordinates ? [coordinates.latitude, coordinates.longitude] : null

/** The order's own place when it has any; that of its project may be far away. */
export const pickLocationSource = ({ order, project }: { order: Place; project: Place }): Place =>
  order.coordinates || order.address ? order : project

interface PlacedOrder {
  locationOne?: { coordinates?: Coordinates | null; location?: string | null } | null
}

/** Where an order is worked on, as its card shows it. */
export function cardPlace(order: PlacedOrder | null | undefined, project: Place | null | undefined) {
  const { coordinates, location } = order?.locationOne ?? {}
  const place = pickLocationSource({ order: { coordinates, address: location }, project: project ?? {} })
  return { mapCenter: toLatLng(place.coordinates), location: place.address }
}
