/*
 * Shows one docket by the route's id and, unless the readonly parameter is the text 'true', offers
 * to take it off the timesheet.
 */
import { DocketResultView } from '#/dockets/view/DocketResultView'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { clearTimesheetDigitalDocket } from '../../record/edits'

/** The docket that goes along with a timesheet of the daily log. */
export function DigitalDocketResult({
  match: { url, params },
}: RouteProps<'/timesheets/:timesheetId/add/digitalDocket/:id/details/readonly/:readonly'>) {
  const remove = () => {
    // The timesheet comes from the route too, and is cleared before the page is left.
    clearTimesheetDigitalDocket(params.timesheetId)
    RouteStore.pop()
  }
  return (
    <DocketResultView
      id={params.id}
      location={url}
      onRemoveFromTimesheet={params.readonly === 'true' ? undefined : remove}
    />
  )
}
