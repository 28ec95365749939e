/*
 * Draws the sections below the details of a shift and uncovers those that load at the same moment.
 * Dockets and, outside My Day, journals call `onLoaded`; once the count is reached, items,
 * dockets, attachments and journals fade in together. Unlike these, forms and contacts sit between
 * them uncovered from the start.
 */
import { IonSpinner } from '@ionic/react'
import { useState, type ReactNode } from 'react'
import { RouteStore } from '#/state/navigation/RouteStore'
import { readCachedAsset } from '../asset/readCachedAsset'
import { AllocationChargeableItemsSection } from './AllocationChargeableItemsSection'
import { AllocationContacts } from './AllocationContacts'
import { AllocationDocketsSection } from './AllocationDocketsSection'
import { AllocationFormsSection } from './AllocationFormsSection'
import { AllocationJournalsSection } from './AllocationJournalsSection'
import type { AssignmentDetailsBodyProps } from './AssignmentDetailsBody'
import { MyAssetSection } from './MyAssetSection'
import { OrderAttachments } from './OrderAttachments'
import { PlacesOfInterest } from './PlacesOfInterest'
import { TeamSummarySection } from './TeamSummarySection'

/**
 * What belongs to a shift. Forms and contacts are on the device and stand there at once; what has to be loaded shows
 * together, so that little moves under a finger.
 */
export function AssignmentSections({ allocation, olderAllocation, isMyDay }: AssignmentDetailsBodyProps) {
  const { id, order, site, status, team, asset } = allocation
  // Without a cached asset the section is left out, even if the shift names one.
  const ownAsset = asset && readCachedAsset(asset.assetId)
  const workerCount = team?.workers?.length ?? 0
  const assetCount = team?.assets?.length ?? 0

  const [loaded, setLoaded] = useState(0)
  // Counts from the latest value, so two sections that report in the same batch are both counted.
  const onLoaded = () => setLoaded((before) => before + 1)
  // Null means there is no older record to wait for, so nothing is loading. Undefined counts as
  // loading, since no section has been mounted that could report. With a record, My Day is done at
  // 1 and the other view at 2.
  const isLoading = olderAllocation !== null && loaded < (isMyDay ? 1 : 2)
  // Hides the sections but keeps them mounted, as they can only load and report while they are.
  // `inert` stops taps on what is still transparent.
  const whenLoaded = (sections: ReactNode) => (
    <div className="assignment-fade" style={{ opacity: isLoading ? 0 : 1 }} inert={isLoading}>
      {sections}
    </div>
  )
  // The wrapper for the chargeable items is drawn while the older record is still undefined and
  // filled later; only null removes it.
  return (
    <>
      <PlacesOfInterest placesOfInterest={site?.project?.placesOfInterest} />
      {status?.name !== 'declined' && workerCount + assetCount > 0 && (
        <TeamSummarySection
          {...{ workerCount, assetCount }}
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
      {olderAllocation !== null && (
        <div className="assignment-items">
          {olderAllocation && whenLoaded(<AllocationChargeableItemsSection allocation={olderAllocation} />)}
        </div>
      )}
      <AllocationFormsSection trackingAllocation={allocation} />
      {olderAllocation &&
        whenLoaded(<AllocationDocketsSection allocation={olderAllocation} onLoaded={onLoaded} />)}
      <AllocationContacts contacts={order?.contacts?.edges.map(({ node }) => node) ?? []} />
      {isLoading && <IonSpinner name="dots" color="secondary" className="assignment-loading" />}
      {olderAllocation &&
        order &&
        whenLoaded(
          <>
            <OrderAttachments order={order} />
            {!isMyDay && <AllocationJournalsSection orderDbId={order.orderId} onLoaded={onLoaded} />}
          </>,
        )}
    </>
  )
}
