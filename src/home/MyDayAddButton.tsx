import type { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { AddFab } from '#/components/kit/AddFab'
import { t } from '#/foundation/texts/translator'
import { AddTimesheetSheet } from './AddTimesheetSheet'

/** For tenants without the bottom bar, which offers the same. */
export const MyDayAddButton = observer(function MyDayAddButton({ date }: { date: DateTime }) {
  const [isAdding, setAdding] = useState(false)
  if (AppStore.settingIsTrue(PlatformSettingKey.hideTimesheetAddButton)) return null
  return (
    <>
      <AddFab label={t('timesheet.addTimesheet')} onClick={() => setAdding(true)} />
      <AddTimesheetSheet date={date} isOpen={isAdding} onDidDismiss={() => setAdding(false)} />
    </>
  )
})
