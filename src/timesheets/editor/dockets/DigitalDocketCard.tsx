import { IonButton, IonLabel, IonListHeader } from '@ionic/react'
import { RouteStore } from '#/state/navigation/RouteStore'
import { ItemSelectField } from '#/components/kit/ItemSelectField'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'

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
  if (digitalDocket)
    return (
      <>
        <IonListHeader className="section-header">
          <IonLabel>{t('timesheet.digitalDocket')}</IonLabel>
        </IonListHeader>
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
  if (readonly || !clientId) return null
  return (
    <div className="entry-buttons">
      <IonButton
        fill="outline"
        className="rounded"
        onClick={() =>
          RouteStore.push('/timesheets/:timesheetId/:clientId/add/docket/:search?', {
            timesheetId,
            clientId: String(clientId),
          })
        }
      >
        {t('timesheet.attachDigitalDocket')}
      </IonButton>
    </div>
  )
}
