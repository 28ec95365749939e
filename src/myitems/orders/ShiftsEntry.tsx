import { Icon } from '#/components/classic/Icon'
import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import './ShiftsEntry.css'

/** The way to the planning of an order's shifts, among the sections of its details. */
export const ShiftsEntry = ({ orderId }: { orderId: number }) => (
  <button
    type="button"
    className="order-shifts-entry"
    onClick={() => RouteStore.push('/myitems/orders/:id/shifts', { id: orderId })}
  >
    <Icon name="calendar" color="hint" />
    <Typography className="order-shifts-entry-text">{t('Shifts')}</Typography>
    <Icon name="goForward" color="hint" />
  </button>
)
