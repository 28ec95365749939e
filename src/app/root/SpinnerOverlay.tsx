import type { CSSProperties } from 'react'
import './SpinnerOverlay.css'

/**
 * Covers its container and lets touches pass. The first thing that the app shows: a picture of its own is there before
 * the kit's.
 */
export function SpinnerOverlay({ style }: { style?: CSSProperties }) {
  return (
    <div className="spinner-overlay" style={style}>
      <svg viewBox="0 0 64 64">
        <circle cx="32" cy="32" r="20" />
      </svg>
    </div>
  )
}
