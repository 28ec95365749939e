/*
 * Serves two routes with one picker, passing on whichever owner the address names and handing the
 * picked docket to chosenDocket.
 */
import type { RouteProps } from '#/state/navigation/matchRoute'
import { chosenDocket } from './chosenDocket'
import { TimesheetDocketPicker } from './TimesheetDocketPicker'

/**
 * The 'in' checks below tell these apart by the parameter that each carries.
 */
type PickerProps =
  | RouteProps<'/timesheets/:clientId/add/docket/:search?'>
  | RouteProps<'/timesheets/order/:orderId/add/docket/:search?'>

/** The dockets of a client or an order, for the older form. */
export const FormDocketPicker = ({ match: { url, params } }: PickerProps) => (
  <TimesheetDocketPicker
    location={url}
    clientId={'clientId' in params ? params.clientId : undefined}
    orderId={'orderId' in params ? params.orderId : undefined}
    onDocketSelect={(docket) => chosenDocket(docket)}
  />
)
