import { useApolloClient } from '@apollo/client/react'
import { Page } from '#/components/kit/Page'
import { PagedRows } from '#/components/kit/PagedRows'
import { usePagedList } from '#/components/kit/usePagedList'
import { repeatable } from '#/data/clients/ApiClient'
import { cacheId } from '#/data/dashboard/cacheId'
import {
  workerOrderShifts,
  workerRequestShift,
  type WorkerOrderShiftDetailsFragment,
} from '#/data/dashboard/documents'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'
import { runMutation } from '#/data/dashboard/runMutation'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { whileSessionLasts } from '#/state/session'
import { formatMediumDate, isoDatePart } from '#/util/dates'
import { decodeGlobalId } from '#/util/globalId'
import { listPageSize } from '#/util/listPaging'
import { MessageService } from '#/util/MessageService'
import { ShiftDays, ShiftDaySkeleton } from '../ShiftDays'
import { RequestableShiftCard } from './RequestableShiftCard'

/** Asks to work on a shift. `hasArrived` finds out when its answer was lost. */
const handleRequestShift = (
  { id, startAt }: WorkerOrderShiftDetailsFragment,
  hasArrived: () => Promise<boolean>,
): Promise<void> =>
  whileSessionLasts(async (here) => {
    const { success, data } = await here(
      runMutation(workerRequestShift, { variables: { shiftId: id }, sending: repeatable }),
    )
    const isRequested = (success && !!data?.requestShift?.shift) || (await here(hasArrived()))
    if (isRequested) writeCacheFields(cacheId('ShiftNode', id), { isRequested })
    MessageService.addMessage({
      variant: isRequested ? 'success' : 'error',
      text: t(
        `orders.shiftRequests.requestShift.${isRequested ? 'success' : 'error'}`,
        startAt ? formatMediumDate(isoDatePart(startAt)) : '',
      ),
    })
  })

/** The shifts of an order on which a worker can ask to work. */
export function ShiftRequests({ match }: RouteProps<'/orders/:orderId/worker-shift-requests'>) {
  const { orderId } = match.params
  const client = useApolloClient()
  const list = usePagedList(workerOrderShifts, { orderId }, (data) => data.workerOrderShifts)
  const isRequested = async (shiftId: string) => {
    // As many as are on screen, so that none of them goes.
    const variables = { orderId, first: Math.max(list.nodes.length, listPageSize) }
    const answer = await client
      .query({ query: workerOrderShifts, variables, fetchPolicy: 'network-only' })
      .catch(() => undefined)
    const edges = answer?.data?.workerOrderShifts?.edges ?? []
    return edges.some(({ node }) => node.id === shiftId && !!node.isRequested)
  }
  return (
    <Page title={t('orders.shiftRequests.title', decodeGlobalId(orderId) || '')} onRefresh={list.refetch}>
      <PagedRows
        list={list}
        errorMessage={t('orderShifts.error')}
        emptyMessage={t('orderShifts.noItems')}
        placeholder={[1, 2].map((day) => (
          <ShiftDaySkeleton key={day} cards={1} />
        ))}
      >
        <ShiftDays
          shifts={list.nodes}
          renderShift={(shift) => (
            <RequestableShiftCard
              key={shift.id}
              shift={shift}
              onRequestClicked={() => handleRequestShift(shift, () => isRequested(shift.id))}
            />
          )}
        />
      </PagedRows>
    </Page>
  )
}
