/*
 * Shows the digital docket of a timesheet as a row that leads to its details, or else a button
 * that leads to where one can be attached. Nothing is written here: both ways only push a route,
 * with the ids turned into text for its parameters.
 */
import { RouteStore } from '#/state/navigation/RouteStore'
import { ItemSelectField } from '#/components/kit/ItemSelectField'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { SectionButton, SectionButtons } from '../SectionButtons'

interface DigitalDocketCardProps {
  timesheetId: string
  digitalDocket: TimesheetFragment['digitalDocket']
  /** Whose dockets can be attached. */
  clientId?: number | null
  readonly?: boolean
}

/** The filled-in docket that goes with a timesheet, or the way to one. */
export function DigitalDocketCard(props: DigitalDocketCardProps) {
  const { timesheetId, digitalDocket, clientId, readonly = false } = props
  // A docket that is attached shows whatever clientId and readonly are; readonly only travels on
  // in the route, as 'true' or 'false'.
  if (digitalDocket)
    return (
      <>
        <SectionHeader text={t('timesheet.digitalDocket')} />
        <ItemSelectField
          singleItem
          value={digitalDocket.docket?.title}
          onClick={() =>
            RouteStore.push('/timesheets/:timesheetId/add/digitalDocket/:id/details/readonly/:readonly', {
              timesheetId,
              id: String(digitalDocket.digitalDocketDbId),
              readonly: String(readonly),
            })
          }
        />
      </>
    )
  // The route to attach one needs the id of a client, so null, undefined and 0 all end here with
  // nothing drawn.
  if (readonly || !clientId) return null
  return (
    <SectionButtons>
      <SectionButton
        text={t('timesheet.attachDigitalDocket')}
        onClick={() =>
          RouteStore.push('/timesheets/:timesheetId/:clientId/add/docket/:search?', {
            timesheetId,
            clientId: String(clientId),
          })
        }
      />
    </SectionButtons>
  )
}
