import { useQuery } from '@apollo/client/react'
import { IonList } from '@ionic/react'
import { ListHeader } from '#/components/kit/SectionHeader'
import { useEffect, useState } from 'react'
import { EmptyListMessage } from '#/components/kit/EmptyListMessage'
import { SkeletonItem } from '#/components/kit/SkeletonItem'
import { getNearbySites, type SiteEntityFragment } from '#/data/dashboard/documents'
import { type Coordinates, locationPermission } from '#/device/location'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { getWatchedPosition } from '#/state/media'
import { SiteRow } from './SiteRow'

const READING = { enableHighAccuracy: false, timeout: 5000, maximumAge: 3600 }
const REACH_METRES = 2000

/** Where the worker stands: absent while the phone is asked, null when it doesn't say; false without their leave. */
function useCurrentPosition(): Coordinates | null | undefined | false {
  const [position, setPosition] = useState<Coordinates | null | false>()
  useEffect(() => {
    let isCurrent = true
    const read = async () => (await locationPermission()) === 'granted' && getWatchedPosition(READING)
    void read().then((found) => isCurrent && setPosition(found))
    return () => {
      isCurrent = false
    }
  }, [])
  return position
}

/** The sites around the worker, of which one is most likely theirs. */
export function NearbySites({ onSelect }: { onSelect: (site: SiteEntityFragment) => void }) {
  const position = useCurrentPosition()
  const { latitude = 0, longitude = 0 } = position || {}
  const { data, error } = useQuery(getNearbySites, {
    variables: {
      first: 2,
      input: {
        distanceLessThan: REACH_METRES,
        orderBy: 'ASC_DISTANCE',
        fromCoordinates: { latitude, longitude },
      },
    },
    skip: !position,
    fetchPolicy: 'network-only',
  })
  if (position === false) return null
  const sites = data?.sites?.edges.map(({ node }) => node) ?? []
  const isLoading = position === undefined || (position && !data && !error)
  return (
    <IonList>
      <ListHeader text={t('timesheet.site.nearby.title')} />
      {isLoading ? (
        <>
          <SkeletonItem />
          <SkeletonItem />
        </>
      ) : error ? (
        <EmptyListMessage message={t('timesheet.site.nearby.error')} />
      ) : (
        sites.length === 0 && <EmptyListMessage message={t('timesheet.site.nearby.notFound')} />
      )}
      {sites.map(({ distance, ...site }) => (
        <SiteRow
          key={site.id}
          name={site.name}
          detail={[
            distance && t('timesheet.site.nearby.away', `${Math.round(distance.value)}${distance.unit}`),
            site.location,
          ]
            .filter(Boolean)
            .join(' - ')}
          onClick={() => {
            LegacyAnalytics.track('Timesheet', 'Site', 'Nearby selected')
            onSelect(site)
          }}
        />
      ))}
    </IonList>
  )
}
