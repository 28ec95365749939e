import { observer } from 'mobx-react-lite'
import { SelectInput } from '#/components/classic/inputs/SelectInput'
import type { SelectableItem } from '#/components/classic/lists/SelectableItem'
import { Typography } from '#/components/classic/Typography'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import { getOrderStatuses } from '#/data/queryapi/reads/orders'
import type { OrderStatus } from '#/data/queryapi/records'
import type { TextColor } from '#/foundation/theme'
import { orderStatusLabel } from '#/foundation/texts/statusLabels'
import { statusPaletteColor } from '#/foundation/theme/statusPaletteColor'
import { AccessRole } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import './OrderStatusSelect.css'

interface OrderStatusSelectProps {
  selected: OrderStatus | null
  isSaving: boolean
  /** Told of another status than the selected one. */
  onSelect: (status: OrderStatus) => void
}

/** Shows the status; who may create orders can choose another. */
export const OrderStatusSelect = observer(function OrderStatusSelect({
  selected,
  isSaving,
  onSelect,
}: OrderStatusSelectProps) {
  const { nodes: statuses, isLoading } = usePagedFetch('', () => getOrderStatuses(), Infinity)
  const mayChange = AppStore.userAccessRoles.has(AccessRole.createOrder)
  const color = isSaving ? 'disabled' : mayChange ? 'primary' : 'readOnly'
  return (
    <SelectInput
      items={statuses.map((status) => toItem(status))}
      selectedItem={selected && toItem(selected, color)}
      isLoading={isLoading}
      isDisabled={isSaving}
      isReadOnly={!mayChange}
      onSelect={({ value }) => {
        const chosen = statuses.find(({ id }) => id === value)
        if (chosen && chosen.id !== selected?.id) onSelect(chosen)
      }}
    />
  )
})

const toItem = (status: OrderStatus, color?: TextColor): SelectableItem => ({
  value: status.id,
  primary: {
    element: (
      <span className="order-status">
        <span className="order-status-dot" style={{ background: statusPaletteColor(status.name) }} />
        <Typography noPadding color={color}>
          {orderStatusLabel(status)}
        </Typography>
      </span>
    ),
  },
})
