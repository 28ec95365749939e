import { IonSkeletonText } from '@ionic/react'
import { useEffect, useState } from 'react'
import { LeafletMap } from '../classic/LeafletMap'
import { MapMarker } from '../classic/MapMarker'
import { MapTileLayer } from '../classic/MapTileLayer'
import './StaticMap.css'

export interface StaticMapProps {
  /** Latitude and longitude. */
  center: [number, number]
  onClick?: () => void
}

/** A map is dear to draw: a page first comes to rest. */
const drawDelay = 250

/** A small map that stands still. */
export function StaticMap({ center, onClick }: StaticMapProps) {
  const [isReady, setIsReady] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setIsReady(true), drawDelay)
    return () => clearTimeout(timer)
  }, [])
  return (
    // A picture: without this every marker is a button to the keyboard and to those who hear the screen.
    <div className="map-container" inert={!onClick}>
      {isReady && (
        <LeafletMap center={center} zoom={16} dragging={false} scrollWheelZoom={false} onClick={onClick}>
          <MapTileLayer />
          <MapMarker marker={center} />
        </LeafletMap>
      )}
    </div>
  )
}

export function StaticMapSkeleton() {
  return (
    <div className="map-container">
      <IonSkeletonText animated className="square" style={{ height: '100%', margin: 0 }} />
    </div>
  )
}
