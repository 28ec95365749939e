import { alertCircleOutline } from 'ionicons/icons'
import { useState } from 'react'
import { Dialog } from '#/components/kit/Dialog'
import { DialogContent } from '#/components/kit/DialogContent'
import { Page } from '#/components/kit/Page'
import { t } from '#/foundation/texts/translator'
import { popToTimesheets } from './popToTimesheets'

/** In place of a timesheet that the device no longer has. */
export function TimesheetNotFound({ onGoBackClick = popToTimesheets }: { onGoBackClick?: () => void }) {
  const [isOpen, setOpen] = useState(true)
  return (
    <Page title={t('timesheet.notFound.header')} onBack={onGoBackClick}>
      <Dialog isOpen={isOpen} backdropDismiss={false} onDidDismiss={onGoBackClick}>
        <DialogContent
          header={t('timesheet.notFound.header')}
          message={t('timesheet.notFound.message')}
          icon={{ icon: alertCircleOutline, color: 'danger' }}
          primaryButton={{ text: t('error.goBack'), onClick: () => setOpen(false) }}
        />
      </Dialog>
    </Page>
  )
}
