import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { orderHasWorkItems } from '../models/orderTaskWorkItems'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { SiteDiaryTotalsBar } from './SiteDiaryTotalsBar'

/** The totals of the diary that is open. */
export const DiaryTotals = observer(function DiaryTotals() {
  const [hasWorkItems, setHasWorkItems] = useState(false)
  useEffect(() => void orderHasWorkItems().then(setHasWorkItems), [])
  const order = SiteDiaryStore.selectedOrderStore
  return (
    order && (
      <SiteDiaryTotalsBar
        timesheetTime={order.totalTime}
        workItemTime={order.workItemTotalTime}
        timesheetText={order.totalTimeDisplay}
        workItemText={order.workItemTotalTimeDisplay}
        hasWorkItems={hasWorkItems}
      />
    )
  )
})
