/*
 * Draws the upper part of a shift, that is map, status row and details, and hands the rest to
 * `AssignmentSections`. The first render leaves those sections out and a deferred one adds them,
 * so the visible part doesn't wait for them. Both parts work from the same props. `isMyDay` picks
 * the source of the place, and `olderAllocation` picks the kind of map.
 */
import { IonList, IonSkeletonText } from '@ionic/react'
import { useDeferredValue } from 'react'
import { SkeletonItem } from '#/components/kit/SkeletonItem'
import { StaticMap, StaticMapSkeleton } from '#/components/kit/StaticMap'
import { TimesheetStatusChipSkeleton } from '#/components/kit/TimesheetStatusChip'
import type { TrackingAllocationFragment } from '#/data/dashboard/documents'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { useOffline } from '#/foundation/hooks'
import { isMe } from '#/state/isMe'
import { pickLocationSource, toLatLng } from '../locationSource'
import { AllocationMapCard } from '../map/AllocationMapCard'
import { AllocationDetailsList, type NamedLocation } from './AllocationDetailsList'
import { AllocationStatusRow } from './AllocationStatusRow'
import { AssignmentSections } from './AssignmentSections'
import './assignment.css'

/**
 * Exported because `AssignmentSections` takes the very same props. It imports them as a type only,
 * so the two files don't depend on each other in a circle at run time.
 */
export interface AssignmentDetailsBodyProps {
  allocation: TrackingAllocationFragment
  /** The older record of it, which knows its dockets and chargeable items; null when it can't be had. */
  olderAllocation: LegacyAllocation | null | undefined
  /** As My Day shows a shift: at the place of its order, with the messages in the header and the status on the card. */
  isMyDay: boolean
}

/** Everything about a shift. */
export function AssignmentDetailsBody(props: AssignmentDetailsBodyProps) {
  // `props` is kept whole to be passed on below. The deferred flag that follows is false for the
  // first render and true from the next one on; it doesn't fall back, so the sections stay mounted
  // once they are drawn.
  const { allocation, olderAllocation, isMyDay } = props
  // What is out of sight comes a moment later: the page opens sooner on a cheap phone.
  const isDrawn = useDeferredValue(true, false)
  const { offline } = useOffline()
  const { order, site, shift, status } = allocation
  const project = site?.project
  const { coordinates, location } = order?.locationOne ?? {}
  // Outside My Day the order is left empty on purpose, so the place can come only from the
  // project. The details list then names the order's first location itself, through `named`.
  const place = pickLocationSource({
    order: isMyDay ? { coordinates, address: location } : {},
    project: project ?? {},
  })
  const center = toLatLng(place.coordinates)
  // Renames `location` to the `description` the details list takes, and lets null and undefined
  // through.
  const named = (
    one: { location: string | null; coordinates: NamedLocation['coordinates'] } | null | undefined,
  ) => one && { description: one.location, coordinates: one.coordinates }
  // A supervisor by role or by the project's list, where each listed id is put to `isMe`. It is
  // shown only in My Day.
  const supervises = !!shift?.workerRole?.isSupervisor || !!project?.supervisors?.some((id) => isMe({ id }))

  // The map waits for the older record only where it has to. A null record, or My Day with
  // coordinates on the order, gives the static map at once; an undefined one gives the skeleton
  // until it is known whether the card can be drawn. Offline, or without a center, the whole block
  // is left out.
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
        {isDrawn && <AssignmentSections {...props} />}
      </div>
    </>
  )
}

/** Stands there while a shift is read. */
export const AssignmentDetailsSkeleton = () => (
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
