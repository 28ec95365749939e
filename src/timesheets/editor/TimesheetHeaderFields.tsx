/*
 * Shows the client project, a location to type and a role to pick, and writes the last two into
 * the timesheet by its id. They take different paths: typed text goes through `usePendingText`,
 * while a role is written as soon as it is picked in the sheet.
 */
import { IonList } from '@ionic/react'
import { useState } from 'react'
import { ItemField } from '#/components/kit/ItemField'
import { ItemSelectField } from '#/components/kit/ItemSelectField'
import { Sheet } from '#/components/kit/Sheet'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { WorkerRolePicker } from '../pickers/WorkerRolePicker'
import { setTimesheetLocation, setTimesheetWorkerRole } from '../record/edits'
import { useOpenSheet } from './openSheets'
import { usePendingText } from './pendingTexts'

/** Where the work was, and what the worker worked as. */
export function TimesheetHeaderFields({ timesheet }: { timesheet: TimesheetFragment }) {
  const { id, site, location, workerRole } = timesheet
  const [isChoosing, setChoosing] = useState(false)
  useOpenSheet(isChoosing)
  // The field shows the hook's `text`, not `location`, so what is being typed need not be in the
  // record yet. `TimesheetSaveButtons` calls `writePendingTexts` before it acts, for text that was
  // typed just then.
  const { text, onInput, onBlur } = usePendingText(location, (typed) => setTimesheetLocation(id, typed))
  const close = () => setChoosing(false)
  return (
    <IonList className="card-list timesheet-header-fields">
      <ItemField readonly label={t('timesheet.details.clientProject')} value={site?.name} />
      <ItemField
        label={t('timesheet.location')}
        placeholder={t('timesheet.addLocation')}
        value={text}
        onChange={({ detail }) => onInput(detail.value ?? '')}
        onBlur={onBlur}
      />
      <ItemSelectField noLine label={t('Task')} value={workerRole?.name} onClick={() => setChoosing(true)} />
      <Sheet isOpen={isChoosing} onClose={close}>
        <WorkerRolePicker
          viewContext="modal"
          selectedRoleId={workerRole?.id}
          onBack={close}
          onRoleSelect={(role) => {
            // The role is written before the sheet closes; going back closes it and leaves the
            // former role.
            setTimesheetWorkerRole(id, role)
            close()
          }}
        />
      </Sheet>
    </IonList>
  )
}
