import { IonSkeletonText } from '@ionic/react'
import { useEffect, useRef, useState, type RefObject } from 'react'
import { LeafletMap } from '../classic/LeafletMap'
import { MapMarker } from '../classic/MapMarker'
import { MapTileLayer } from '../classic/MapTileLayer'
import './StaticMap.css'

export interface StaticMapProps {
  /** Latitude and longitude. */
  center: [number, number]
  onClick?: () => void
}

/** A map is dear to draw: only one that stays in sight is. */
const drawDelay = 250

function useStaysInSight(element: RefObject<HTMLElement | null>): boolean {
  const [hasStayed, setHasStayed] = useState(false)
  useEffect(() => {
    if (hasStayed) return
    let timer: ReturnType<typeof setTimeout> | undefined
    const observer = new IntersectionObserver((entries) => {
      clearTimeout(timer)
      if (entries.at(-1)?.isIntersecting) timer = setTimeout(() => setHasStayed(true), drawDelay)
    })
    observer.observe(element.current!)
    return () => {
      observer.disconnect()
      clearTimeout(timer)
    }
  }, [element, hasStayed])
  return hasStayed
}

/** A small map that stands still. */
export function StaticMap({ center, onClick }: StaticMapProps) {
  const box = useRef<HTMLDivElement>(null)
  const isReady = useStaysInSight(box)
  return (
    // A picture: without this every marker is a button to the keyboard and to those who hear the screen.
    <div ref={box} className="map-container" inert={!onClick}>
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
