import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import type { CardItem } from '#/components/classic/cards/CardItem'
import { makeClientRow } from '#/components/classic/cards/cardRows'
import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import { chosenDay, type FilterValues } from '#/components/classic/filterFields'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { Screen } from '#/components/classic/Screen'
import { queryApiPageSize } from '#/data/queryapi/fetching/ListQueryParams'
import { getOrderList, type OrderListParams } from '#/data/queryapi/reads/orders'
import type { Order } from '#/data/queryapi/records'
import { hireTypeLabel } from '#/foundation/texts/statusLabels'
import { t } from '#/foundation/texts/translator'
import { statusPaletteColor } from '#/foundation/theme/statusPaletteColor'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useKeptState } from '#/state/navigation/useKeptState'
import { AccessRole } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { makeFormattedDate } from '#/util/formattedDate'
import { RecordTab } from '../RecordTab'

/** The contractor's orders, and the way to a new one. */
export const MyOrders = observer(function MyOrders({ match }: RouteProps<'/myitems/orders/list/:search?'>) {
  const { search: searchText = '' } = match.params
  const [{ filter }, change] = useKeptState<{ filter: FilterValues }>(`MyOrders ${searchText}`, {
    filter: { searchText },
  })
  const [isTyping, setTyping] = useState(false)
  useEffect(() => LegacyAnalytics.track('My Items', 'Orders', 'Opened'), [])

  return (
    <Screen
      title="myitems.menu.orders"
      location={match.url}
      rememberScroll
      toolbarFilters={{
        filters: ['orderStatus', 'dateFrom', 'dateTo', 'searchText'],
        filterValues: filter,
        onChangeStart: () => setTyping(true),
        onValuesChanged: (values) => {
          setTyping(false)
          change({ filter: values })
        },
      }}
    >
      <Screen.Content>
        <RecordTab params={toParams(filter)} read={getOrderList}>
          {(orders, isLoading) => (
            <GroupedCardList
              cards={orders.map(toCard)}
              isLoading={isLoading || isTyping}
              loadingIcon="order"
              limit={queryApiPageSize}
            />
          )}
        </RecordTab>
      </Screen.Content>
      {AppStore.userAccessRoles.has(AccessRole.createOrder) && (
        <Screen.ToolbarButtons grow>
          <GlobalButton
            buttonText={t('myitems.myorders.create')}
            isDisabled={isTyping}
            onClick={() => RouteStore.pushModal('/myitems/orders/create')}
          />
        </Screen.ToolbarButtons>
      )}
    </Screen>
  )
})

const toParams = ({ orderStatus, dateFrom, dateTo, searchText }: FilterValues): OrderListParams => ({
  statusId: (orderStatus as number) || undefined,
  dateRange: [chosenDay(dateFrom), chosenDay(dateTo)],
  searchText: String(searchText ?? ''),
})

const longDate = (date: string | null) => date && makeFormattedDate(date).as('longStringDate')

const toCard = (order: Order): CardItem => ({
  key: String(order.id),
  rows: [
    { label: 'Order', text: `# ${order.id}`, icon: 'order' },
    { label: 'WO', text: order.job_number },
    makeClientRow(order),
    { label: 'Location', text: order.location, icon: 'location' },
    {
      label: 'StartToEnd',
      text: [longDate(order.start_date), longDate(order.end_date)].filter(Boolean).join(' - '),
      icon: 'date',
    },
  ],
  topRightText: hireTypeLabel(order.hire_type?.id ?? 0),
  statusColor: statusPaletteColor(order.status?.name ?? ''),
  onClick: () => RouteStore.push('/myitems/orders/:id/details', { id: order.id }),
})
