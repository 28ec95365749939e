import { useEffect, useState } from 'react'
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { MapMarker } from '#/components/classic/MapMarker'
import { MapView } from '#/components/classic/MapView'
import type { Coordinates } from '#/device/location'
import { t } from '#/foundation/texts/translator'
import { openDirections } from '#/state/media'
import { AppStore } from '#/state/stores/AppStore'
import './ReviewLocationSection.css'

/** Where the device is now, which goes along with what is submitted. */
export function ReviewLocationSection() {
  const [position, setPosition] = useState<Coordinates | null>()
  useEffect(() => {
    void AppStore.getLocationService()
      .getGeolocation()
      .then((found) => setPosition(found ?? null))
  }, [])
  return (
    <section className="review-location">
      <h3>{t('Geolocation')}</h3>
      <div className="review-map" aria-busy={position === undefined}>
        {position && (
          <MapView centerPosition={[position.latitude, position.longitude]} zoom={16}>
            <MapMarker marker={[position.latitude, position.longitude]} />
          </MapView>
        )}
        {position === null && <EmptyStateNotice primaryText={t('docket.review.noGeolocation')} />}
      </div>
      {position && (
        <button type="button" onClick={() => openDirections(position.latitude, position.longitude)}>
          {t('docket.review.viewOnMaps')}
        </button>
      )}
    </section>
  )
}
