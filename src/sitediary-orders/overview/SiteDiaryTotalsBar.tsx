import { IonProgressBar } from '@ionic/react'
import { LabelledIcon } from '#/components/classic/LabelledIcon'
import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import './overview.css'

interface SiteDiaryTotalsBarProps {
  /** Minutes. */
  timesheetTime: number
  workItemTime: number
  /** As they are shown. */
  timesheetText: string
  workItemText: string
  /** The tenant books codes: how much of the time is booked already? */
  hasWorkItems: boolean
}

/** All hours of the diary. */
export function SiteDiaryTotalsBar(props: SiteDiaryTotalsBarProps) {
  const { timesheetTime, workItemTime, timesheetText, workItemText, hasWorkItems } = props
  if (!hasWorkItems)
    return (
      <div className="site-diary-totals">
        <Typography>{t('Timesheet')}</Typography>
        <LabelledIcon name="timer" color="hint" text={timesheetText} />
      </div>
    )
  const share = timesheetTime > 0 ? workItemTime / timesheetTime : 0
  return (
    <>
      <IonProgressBar
        value={Math.min(share, 1)}
        color={share === 1 ? 'success' : 'warning'}
        aria-label={t('siteDiary.workItems')}
      />
      <div className="site-diary-totals">
        <Total caption={t('Timesheet')} time={timesheetText} />
        <hr />
        <Total caption={t('siteDiary.workItems')} time={workItemText} />
      </div>
    </>
  )
}

const Total = ({ caption, time }: { caption: string; time: string }) => (
  <div>
    <Typography size="small" color="hint" noPadding>
      {caption}
    </Typography>
    <Typography noPadding>{time}</Typography>
  </div>
)
