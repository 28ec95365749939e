import { IonSpinner } from '@ionic/react'
import type { CSSProperties } from 'react'
import './SpinnerOverlay.css'

/** Covers its container and lets touches pass. */
export function SpinnerOverlay({ style }: { style?: CSSProperties }) {
  return (
    <div className="spinner-overlay" style={style}>
      <IonSpinner name="crescent" color="secondary" />
    </div>
  )
}
