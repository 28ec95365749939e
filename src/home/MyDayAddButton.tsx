import { IonFab, IonFabButton, IonIcon } from '@ionic/react'
import { add } from 'ionicons/icons'
import type { DateTime } from 'luxon'
import { useState } from 'react'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { t } from '#/foundation/texts/translator'
import { AddTimesheetSheet } from './AddTimesheetSheet'

/** For tenants without the bottom bar, which offers the same. */
export function MyDayAddButton({ date }: { date: DateTime }) {
  const [isAdding, setAdding] = useState(false)
  if (AppStore.settingIsTrue(PlatformSettingKey.hideTimesheetAddButton)) return null
  return (
    <>
      <IonFab slot="fixed" vertical="bottom" horizontal="end" data-testid="shiftsFab">
        <IonFabButton
          data-testid="shiftsFabButton"
          aria-label={t('timesheet.addTimesheet')}
          onClick={() => setAdding(true)}
        >
          <IonIcon icon={add} />
        </IonFabButton>
      </IonFab>
      <AddTimesheetSheet date={date} isOpen={isAdding} onDidDismiss={() => setAdding(false)} />
    </>
  )
}
