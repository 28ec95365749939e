import type { RouteProps } from '#/state/navigation/matchRoute'
import { selectedDocket } from './selectedDocket'
import { TimesheetDocketPicker } from './TimesheetDocketPicker'

/** The dockets of an order, for the older form. */
export const DocketResultsFromOrder = ({
  match: { url, params },
}: RouteProps<'/timesheets/order/:orderId/add/docket/:search?'>) => (
  <TimesheetDocketPicker location={url} orderId={params.orderId} onDocketSelect={selectedDocket} />
)
