import type { LatLngBoundsExpression, LatLngTuple } from 'leaflet'
import type { ReactNode } from 'react'
import { LeafletMap } from './LeafletMap'
import { MapTileLayer } from './MapTileLayer'

export interface MapViewProps {
  /** Latitude and longitude. */
  centerPosition: LatLngTuple
  zoom: number
  /** Brings `bounds` into view. */
  useBoundary?: boolean
  bounds?: LatLngBoundsExpression
  scrollWheelZoom?: boolean
  onclick?: () => void
  /** Markers and polygons. */
  children?: ReactNode
}

/** A map to move and zoom. */
export function MapView(props: MapViewProps) {
  return (
    <LeafletMap
      center={props.centerPosition}
      zoom={props.zoom}
      bounds={props.useBoundary ? props.bounds : undefined}
      scrollWheelZoom={props.scrollWheelZoom}
      onClick={props.onclick}
    >
      <MapTileLayer />
      {props.children}
    </LeafletMap>
  )
}
