import { IonProgressBar } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { LabelledIcon } from '#/components/classic/LabelledIcon'
import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import { orderHasWorkItems } from '../models/orderTaskWorkItems'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import './overview.css'

/** All hours of the open diary; where the tenant books codes, also how much of the time is booked already. */
export const SiteDiaryTotalsBar = observer(function SiteDiaryTotalsBar() {
  const [hasWorkItems, setHasWorkItems] = useState(false)
  useEffect(() => void orderHasWorkItems().then(setHasWorkItems), [])
  const order = SiteDiaryStore.selectedOrderStore
  if (!order) return null
  const { totalTime, totalTimeDisplay, workItemTotalTime, workItemTotalTimeDisplay } = order
  if (!hasWorkItems)
    return (
      <div className="site-diary-totals">
        <Typography>{t('Timesheet')}</Typography>
        <LabelledIcon name="timer" color="hint" text={totalTimeDisplay} />
      </div>
    )
  const share = totalTime > 0 ? workItemTotalTime / totalTime : 0
  return (
    <>
      <IonProgressBar
        value={Math.min(share, 1)}
        color={share === 1 ? 'success' : 'warning'}
        aria-label={t('siteDiary.workItems')}
      />
      <div className="site-diary-totals">
        <Total caption={t('Timesheet')} time={totalTimeDisplay} />
        <hr />
        <Total caption={t('siteDiary.workItems')} time={workItemTotalTimeDisplay} />
      </div>
    </>
  )
})

const Total = ({ caption, time }: { caption: string; time: string }) => (
  <div>
    <Typography size="small" color="hint" noPadding>
      {caption}
    </Typography>
    <Typography noPadding>{time}</Typography>
  </div>
)
