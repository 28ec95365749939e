/*
 * Lays out a whole shift: map, status, details, places, team, own asset, and then the sections
 * that depend on the older record. The tracking allocation feeds most of it, while
 * `olderAllocation` decides which map is drawn and whether chargeable items, dockets, attachments
 * and journals appear at all. Those later sections are mounted inside `LoadedTogether`, which
 * hides them until enough of them have called `onLoaded`. `isMyDay` changes the place that is
 * shown, drops the status row and leaves out the journals.
 */
import { IonList, IonSkeletonText, IonSpinner } from '@ionic/react'
import { useState, type ReactNode } from 'react'
import { SkeletonItem } from '#/components/kit/SkeletonItem'
import { StaticMap, StaticMapSkeleton } from '#/components/kit/StaticMap'
import { TimesheetStatusChipSkeleton } from '#/components/kit/TimesheetStatusChip'
import type { TrackingAllocationFragment } from '#/data/dashboard/documents'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { useOffline } from '#/foundation/hooks'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { readCachedAsset } from '../asset/readCachedAsset'
import { pickLocationSource, toLatLng } from '../locationSource'
import { AllocationMapCard } from '../map/AllocationMapCard'
import { AllocationChargeableItemsSection } from './AllocationChargeableItemsSection'
import { AllocationContacts } from './AllocationContacts'
import { AllocationDetailsList, type NamedLocation } from './AllocationDetailsList'
import { AllocationDocketsSection } from './AllocationDocketsSection'
import { AllocationFormsSection } from './AllocationFormsSection'
import { AllocationJournalsSection } from './AllocationJournalsSection'
import { AllocationStatusRow } from './AllocationStatusRow'
import { MyAssetSection } from './MyAssetSection'
import { OrderAttachments } from './OrderAttachments'
import { PlacesOfInterest } from './PlacesOfInterest'
import { TeamSummarySection } from './TeamSummarySection'
import './assignment.css'

interface AssignmentBodyProps {
  allocation: TrackingAllocationFragment
  /** The older record of it, which knows its dockets and chargeable items; null when it can't be had. */
  olderAllocation: LegacyAllocation | null | undefined
  /** As My Day shows a shift: at the place of its order, with the messages in the header and the status on the card. */
  isMyDay: boolean
}

/** Everything about a shift. */
export function AssignmentBody({ allocation, olderAllocation, isMyDay }: AssignmentBodyProps) {
  const { offline } = useOffline()
  const { id, order, site, shift, status, team, asset } = allocation
  const project = site?.project
  // Without an order or a first location both values are undefined, and the code below takes that
  // as no place.
  const { coordinates, location } = order?.locationOne ?? {}
  // The order's place is offered only in My Day; otherwise an empty object stands in for it, which
  // leaves the project as the only source with a place to give.
  const place = pickLocationSource({
    order: isMyDay ? { coordinates, address: location } : {},
    project: project ?? {},
  })
  // Without a center no map is drawn, and offline there is none either.
  const center = toLatLng(place.coordinates)
  // Turns a location of the order into the shape the details list takes. A null or undefined
  // location is passed through as it is.
  const named = (
    one: { location: string | null; coordinates: NamedLocation['coordinates'] } | null | undefined,
  ) => one && { description: one.location, coordinates: one.coordinates }
  // Undefined or null when the shift has no asset; the section for it is drawn only if the cache
  // gives one back.
  const ownAsset = asset && readCachedAsset(asset.assetId)
  // Either the role of the shift or the project's own list makes a supervisor. Both ids go through
  // `Number`, so '12' matches 12. With no user at hand the right side is NaN, which equals
  // nothing, so nobody matches by mistake. The result reaches the details list only in My Day.
  const supervises =
    !!shift?.workerRole?.isSupervisor ||
    !!project?.supervisors?.some((worker) => Number(worker) === Number(AppStore.user?.user_id))
  const contacts = order?.contacts?.edges.map(({ node }) => node) ?? []
  // A missing team counts as nobody and nothing. The team section needs a sum above 0, so a single
  // worker without assets is enough to show it, but a declined shift hides it whatever the sum.
  const crew = { workers: team?.workers?.length ?? 0, assets: team?.assets?.length ?? 0 }

  // The map has three forms. In My Day with coordinates on the order, or when the older record is
  // null, it is a plain static map. With an older record it is the card made from that record.
  // While the record is still undefined a skeleton holds the place. Null and undefined therefore
  // mean different things here: null is final, undefined may still change.
  return (
    <>
      {!offline && center && (
        <div className="assignment-map">
          {(isMyDay && coordinates) || olderAllocation === null ? (
            <StaticMap center={center} />
          ) : olderAllocation ? (
            <AllocationMapCard allocation={olderAllocation} />
          ) : (
            <StaticMapSkeleton />
          )}
        </div>
      )}
      <div className="ion-padding">
        {!isMyDay && <AllocationStatusRow status={status?.name} />}
        <AllocationDetailsList
          startAt={shift?.startAt}
          endAt={shift?.endAt}
          shiftDescription={shift?.description}
          roleName={shift?.workerRole?.name}
          isSupervisor={isMyDay && supervises}
          siteName={site?.name}
          projectName={project?.name}
          clientName={site?.client?.name}
          orderId={order?.orderId}
          orderName={order?.name}
          externalJobNumber={order?.externalJobNumber}
          poNumber={order?.poNumber}
          comments={order?.comments}
          locationOne={
            isMyDay
              ? place.coordinates && { description: place.address, coordinates: place.coordinates }
              : named(order?.locationOne)
          }
          locationTwo={named(order?.locationTwo)}
        />
        <PlacesOfInterest placesOfInterest={project?.placesOfInterest} />
        {status?.name !== 'declined' && crew.workers + crew.assets > 0 && (
          <TeamSummarySection
            workerCount={crew.workers}
            assetCount={crew.assets}
            onClick={() => RouteStore.push('/allocations-two/:id/team', { id })}
          />
        )}
        {ownAsset && (
          <MyAssetSection
            name={ownAsset.name ?? ''}
            avatarUrl={ownAsset.image?.url}
            onClick={() => RouteStore.push('/assets/:id', { id: ownAsset.id })}
          />
        )}
        {olderAllocation ? (
          <LoadedTogether parts={isMyDay ? 1 : 2}>
            {(onLoaded) => (
              <>
                <AllocationChargeableItemsSection allocation={olderAllocation} />
                <AllocationFormsSection trackingAllocation={allocation} />
                <AllocationDocketsSection allocation={olderAllocation} onLoaded={onLoaded} />
                <AllocationContacts contacts={contacts} />
                <OrderAttachments order={order} />
                {!isMyDay && order && (
                  <AllocationJournalsSection orderDbId={order.orderId} onLoaded={onLoaded} />
                )}
              </>
            )}
          </LoadedTogether>
        ) : (
          <>
            <AllocationFormsSection trackingAllocation={allocation} />
            <AllocationContacts contacts={contacts} />
          </>
        )}
      </div>
    </>
  )
}

interface LoadedTogetherProps {
  /** How many of the sections will tell that they have loaded. */
  parts: number
  /**
   * A function and not plain nodes, because the sections inside need the callback that counts
   * them. In My Day `parts` is 1, for the dockets alone; otherwise it is 2, as the journals report
   * too.
   */
  children: (onLoaded: () => void) => ReactNode
}

/** Sections that load side by side and then show at once, so that nothing moves under a finger. */
function LoadedTogether({ parts, children }: LoadedTogetherProps) {
  // Counts reports, not sections, so each section must report once: a second call from the same
  // one would uncover the others too early. With `parts` at 2 the count goes 0, 1, 2, and the
  // content shows at 2.
  const [loaded, setLoaded] = useState(0)
  const isLoading = loaded < parts
  // The children are rendered even while hidden, because they do the loading; mounting them only
  // afterwards would leave the count at 0. `inert` keeps taps and focus away from what can't be
  // seen yet. The updater form of `setLoaded` lets two reports in the same batch both count.
  return (
    <>
      {isLoading && <IonSpinner name="dots" color="secondary" className="assignment-loading" />}
      <div className="assignment-fade" style={{ opacity: isLoading ? 0 : 1 }} inert={isLoading}>
        {children(() => setLoaded((before) => before + 1))}
      </div>
    </>
  )
}

/** Stands there while a shift is read. */
export const AssignmentSkeleton = () => (
  <div className="ion-padding">
    <TimesheetStatusChipSkeleton />
    <IonSkeletonText animated style={{ width: '20%', height: 14, margin: '24px 8px 12px' }} />
    <IonList className="card-list">
      {[1, 2, 3, 4, 5].map((row) => (
        <SkeletonItem key={row} noLine={row === 5} />
      ))}
    </IonList>
  </div>
)
