/*
 * Shows the shifts of one order by day and, for those allowed, a button that pushes today's work
 * to tomorrow. The route's id drives a cached query, whose shifts feed the list, the check for a
 * refusal and the push itself. The push gets the very list on screen, so that it can tell whether
 * the plan has changed since. A tap on a card is tracked and then opens that shift.
 */
import { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { EmptyListMessage } from '#/components/kit/EmptyListMessage'
import { Page } from '#/components/kit/Page'
import { getOrderShifts } from '#/data/dashboard/documents'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AccessRole } from '#/state/settings/accessRoles'
import { AppStore } from '#/state/stores/AppStore'
import { ShiftDays, ShiftDaySkeleton } from '../ShiftDays'
import { pushRefusal } from './pushRefusal'
import { pushShifts } from './pushShifts'
import { PushTodaysShifts } from './PushTodaysShifts'
import { shiftAnalytics } from './shiftAnalytics'
import { ShiftCard } from './ShiftCard'

/** Every shift of an order, for whoever plans them. */
export const OrderShifts = observer(function OrderShifts({
  match,
}: RouteProps<'/myitems/orders/:id/shifts'>) {
  const { id } = match.params
  // The route gives the id as text, but the query takes the database id as a number.
  const { data, loading, refetch } = useCachedQuery(getOrderShifts, { orderDbId: Number(id) })
  const { order, shifts } = data ?? {}
  // Both are needed: the right to create orders and the feature flag. Without either, the footer
  // stays away.
  const canPush =
    AppStore.userAccessRoles.has(AccessRole.createOrder) && FeatureFlags.mobile_push_todays_shifts.isEnabled()

  const open = (shiftId: string, startAt: string) => {
    shiftAnalytics.shiftOpened(startAt)
    RouteStore.push('/myitems/orders/:id/shifts/:shiftId', { id, shiftId })
  }
  // The skeleton shows only while there are no shifts yet, so a refresh keeps the list in place.
  // An empty list is still a list: it gets its own message, while the error is for shifts that are
  // absent altogether.
  return (
    <Page
      title={t('orderShifts.title', id)}
      onRefresh={refetch}
      loading={loading && !shifts && <ShiftDaySkeleton cards={2} />}
      missing={!shifts && t('orderShifts.error')}
      footer={
        canPush &&
        order &&
        shifts && (
          <PushTodaysShifts
            refusal={pushRefusal(order, shifts)}
            onPush={() => pushShifts({ id: order.id, dbId: Number(id), shown: shifts })}
          />
        )
      }
    >
      {shifts?.length === 0 && <EmptyListMessage message={t('orderShifts.noItems')} />}
      <ShiftDays
        shifts={shifts ?? []}
        firstDay={DateTime.now().toISODate()}
        renderShift={(shift) => (
          <ShiftCard key={shift.id} shift={shift} onClick={() => open(shift.id, shift.startAt)} />
        )}
      />
    </Page>
  )
})
