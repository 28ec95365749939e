import type { FitBoundsOptions, LatLngBoundsExpression, LatLngTuple, Layer, Map } from 'leaflet'
import { createContext, useContext, useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react'
import { MapAttribution } from './MapAttribution'
import './LeafletMap.css'

type Leaflet = typeof import('leaflet')

interface DrawnMap {
  leaflet: Leaflet
  map: Map
}

const MapContext = createContext<DrawnMap | null>(null)

export interface LeafletMapProps {
  center: LatLngTuple
  zoom: number
  /** Brought into view as a whole. */
  bounds?: LatLngBoundsExpression
  /** Off: the map stands still. */
  dragging?: boolean
  scrollWheelZoom?: boolean
  onClick?: () => void
  /** Layers. */
  children?: ReactNode
}

const fitting: FitBoundsOptions = { animate: false, padding: [16, 16] }

/** A map that fills its container. Its program is fetched when the first map is shown. */
export function LeafletMap({
  center: [latitude, longitude],
  zoom,
  bounds,
  dragging = true,
  scrollWheelZoom = true,
  onClick,
  children,
}: LeafletMapProps) {
  const box = useRef<HTMLDivElement>(null)
  const [drawn, setDrawn] = useState<DrawnMap | null>(null)

  useEffect(() => {
    let map: Map | undefined
    let isGone = false
    const draw = async () => {
      const [{ default: leaflet }] = await Promise.all([
        import('leaflet'),
        import('leaflet/dist/leaflet.css'),
      ])
      if (isGone || !box.current) return
      map = leaflet.map(box.current, {
        attributionControl: false,
        zoomControl: false,
        dragging,
        touchZoom: dragging,
        doubleClickZoom: dragging,
        boxZoom: dragging,
        keyboard: dragging,
        scrollWheelZoom,
      })
      setDrawn({ leaflet, map })
    }
    draw().catch((error: unknown) => console.error('[gt]: The map could not be drawn:', error))
    return () => {
      isGone = true
      setDrawn(null)
      map?.remove()
    }
  }, [dragging, scrollWheelZoom])

  useEffect(() => {
    drawn?.map.setView([latitude, longitude], zoom, { animate: false })
  }, [drawn, latitude, longitude, zoom])

  // Bounds are often written out anew at each drawing: only other corners count.
  const corners = bounds && JSON.stringify(bounds)
  useEffect(() => {
    if (corners) drawn?.map.fitBounds(JSON.parse(corners) as LatLngBoundsExpression, fitting)
  }, [drawn, corners])

  useEffect(() => {
    if (!drawn || !onClick) return
    drawn.map.on('click', onClick)
    return () => void drawn.map.off('click', onClick)
  }, [drawn, onClick])

  return (
    <div className="leaflet-map">
      <div ref={box} className="leaflet-map-box" />
      {drawn && <MapContext value={drawn}>{children}</MapContext>}
      <MapAttribution />
    </div>
  )
}

/** Puts a layer on the map around it, and a new one in its place when what it shows has changed. */
export function useMapLayer(make: (leaflet: Leaflet) => Layer, content: unknown): void {
  const drawn = useContext(MapContext)
  const makeLayer = useEffectEvent(make)
  const shown = JSON.stringify(content)
  useEffect(() => {
    if (!drawn) return
    const layer = makeLayer(drawn.leaflet).addTo(drawn.map)
    return () => void layer.remove()
  }, [drawn, shown])
}
