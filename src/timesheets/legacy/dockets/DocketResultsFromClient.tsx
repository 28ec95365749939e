import type { RouteProps } from '#/state/navigation/matchRoute'
import { selectedDocket } from './selectedDocket'
import { TimesheetDocketPicker } from './TimesheetDocketPicker'

/** The dockets of a client, for the older form. */
export const DocketResultsFromClient = ({
  match: { url, params },
}: RouteProps<'/timesheets/:clientId/add/docket/:search?'>) => (
  <TimesheetDocketPicker location={url} clientId={params.clientId} onDocketSelect={selectedDocket} />
)
