/*
 * Lists a client's dockets and passes the picked one to the edits of the timesheet named in the
 * route, reshaped into the link that the dashboard's fragment holds.
 */
import type { TimesheetFragment } from '#/data/dashboard/documents'
import type { DigitalDocket } from '#/data/queryapi/records'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { encodeGlobalId } from '#/util/globalId'
import { setTimesheetDigitalDocket } from '../../record/edits'
import { TimesheetDocketPicker } from './TimesheetDocketPicker'

/**
 * One database id fills four fields: encoded, it is the id of both the link and the docket inside
 * it; as it is, it becomes digitalDocketDbId and docketId.
 */
function toLink({ id: docketId, docket_template }: DigitalDocket): TimesheetFragment['digitalDocket'] {
  const id = encodeGlobalId('DigitalDocket', docketId)!
  const docket = { __typename: 'Docket' as const, id, title: docket_template.title, docketId }
  return { __typename: 'DigitalDocket', id, digitalDocketDbId: docketId, docket }
}

/** The dockets of a client, for a timesheet of the daily log. */
export function DigitalDocketResultsFromClient({
  match: { url, params },
}: RouteProps<'/timesheets/:timesheetId/:clientId/add/docket/:search?'>) {
  return (
    <TimesheetDocketPicker
      location={url}
      clientId={params.clientId}
      onDocketSelect={(docket) => setTimesheetDigitalDocket(params.timesheetId, toLink(docket))}
    />
  )
}
