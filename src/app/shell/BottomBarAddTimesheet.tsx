import { addCircleOutline } from 'ionicons/icons'
import type { DateTime } from 'luxon'
import { useState } from 'react'
import { t } from '#/foundation/texts/translator'
import { AddTimesheetSheet } from '#/home/AddTimesheetSheet'
import { BottomBarButton } from './BottomBarButton'

/** Its sheet goes with the bar: a page without the bar begins while the sheet still closes. */
export function BottomBarAddTimesheet({ date }: { date: DateTime }) {
  const [isAdding, setAdding] = useState(false)
  return (
    <>
      <BottomBarButton
        icon={addCircleOutline}
        label={t('timesheet.addTimesheet')}
        data-testid="add-button"
        onClick={() => setAdding(true)}
      />
      <AddTimesheetSheet date={date} isOpen={isAdding} onDidDismiss={() => setAdding(false)} />
    </>
  )
}
