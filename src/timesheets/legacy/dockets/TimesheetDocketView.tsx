/*
 * Shows a docket for two routes, and offers its removal only on the one that names a timesheet.
 */
import { DocketResultView } from '#/dockets/view/DocketResultView'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { clearTimesheetDigitalDocket } from '../../record/edits'

type ViewProps =
  | RouteProps<'/timesheets/add/docket/:id/details'>
  | RouteProps<'/timesheets/:timesheetId/add/digitalDocket/:id/details/readonly/:readonly'>

/** A docket that goes along with a timesheet, or could. */
export function TimesheetDocketView({ match: { url, params } }: ViewProps) {
  // The route without a timesheet has no readonly parameter, so it ends up undefined here, just as
  // 'true' does. Other texts, such as 'false', allow removal.
  const remove =
    'readonly' in params && params.readonly !== 'true'
      ? () => {
          clearTimesheetDigitalDocket(params.timesheetId)
          RouteStore.pop()
        }
      : undefined
  return <DocketResultView id={params.id} location={url} onRemoveFromTimesheet={remove} />
}
