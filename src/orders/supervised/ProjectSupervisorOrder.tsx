import { AllocationContacts } from '#/allocations/assignment/AllocationContacts'
import { AllocationDetailsList } from '#/allocations/assignment/AllocationDetailsList'
import { AssignmentDetailsSkeleton } from '#/allocations/assignment/AssignmentDetailsBody'
import { OrderAttachments } from '#/allocations/assignment/OrderAttachments'
import { PlacesOfInterest } from '#/allocations/assignment/PlacesOfInterest'
import { pickLocationSource, toLatLng } from '#/allocations/locationSource'
import { Page } from '#/components/kit/Page'
import { StaticMap } from '#/components/kit/StaticMap'
import { getSupervisorSiteDiary, type SupervisorSiteDiaryFragment } from '#/data/dashboard/documents'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { OrderMessagesButton } from '#/order-messages/conversation/OrderMessagesButton'
import { getSiteDiaryQueryVariables } from '#/sitediary/siteDiaryIdentifier'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { earliestStart, latestEnd } from '#/util/dates'

/** An order that the user supervises without a shift of their own, as it is on one day. */
export function ProjectSupervisorOrder({ match }: RouteProps<'/project-order/:id/:date'>) {
  const { id, date } = match.params
  const { data, loading, refetch } = useCachedQuery(
    getSupervisorSiteDiary,
    getSiteDiaryQueryVariables({ orderId: id, date }),
  )
  const diary = data?.supervisorSiteDiary
  const orderDbId = diary?.order?.orderId
  return (
    <Page
      title={t('myDay.ProjectSupervisorOrder')}
      actions={!!orderDbId && <OrderMessagesButton orderDbId={orderDbId} />}
      onRefresh={refetch}
      loading={loading && !diary && <AssignmentDetailsSkeleton />}
      missing={!diary && t('siteDiary.overview.missing')}
    >
      {diary && <OrderOfDay diary={diary} date={date} />}
    </Page>
  )
}

/** The hours of the order's roles, from the first start to the last end. */
function shiftTimes({ orderRoles }: NonNullable<SupervisorSiteDiaryFragment['order']>) {
  const times = (orderRoles?.edges ?? []).flatMap(({ node: { startTime, endTime } }) =>
    startTime && endTime ? { startAt: startTime, endAt: endTime } : [],
  )
  return { startAt: earliestStart(times), endAt: latestEnd(times) }
}

function OrderOfDay({ diary, date }: { diary: SupervisorSiteDiaryFragment; date: string }) {
  const { offline } = useOffline()
  const { site, order } = diary
  if (!order) return null
  const { project, locationOne, locationTwo } = order
  const place = pickLocationSource({
    order: { coordinates: locationOne?.coordinates, address: locationOne?.location },
    project: project ?? {},
  })
  const center = toLatLng(place.coordinates)
  return (
    <>
      {!offline && center && <StaticMap center={center} />}
      <div className="ion-padding">
        <AllocationDetailsList
          {...shiftTimes(order)}
          date={date}
          siteName={site?.name}
          orderId={order.orderId}
          orderName={order.name}
          projectName={site?.project?.name}
          clientName={site?.client?.name}
          roleName={t('ProjectSupervisor')}
          externalJobNumber={order.externalJobNumber}
          poNumber={order.poNumber}
          comments={order.comments}
          locationOne={center && { description: place.address, coordinates: place.coordinates }}
          locationTwo={
            locationTwo && { description: locationTwo.location, coordinates: locationTwo.coordinates }
          }
          isSupervisor
        />
        <PlacesOfInterest placesOfInterest={project?.placesOfInterest} />
        <AllocationContacts contacts={order.contacts?.edges.map(({ node }) => node) ?? []} />
        <OrderAttachments order={order} />
      </div>
    </>
  )
}
