import { observer } from 'mobx-react-lite'
import { Avatar } from '#/components/classic/Avatar'
import { Icon } from '#/components/classic/Icon'
import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { minutesFrom } from '#/util/typedTimes'
import { formatDurationHours, formatMinutesAs12Hour, type BlockTime } from '../models/diaryTime'
import type { OrderTaskStore } from '../models/OrderTaskStore'
import { OrderTaskWarningsStore } from '../overlaps/OrderTaskWarningsStore'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import type { DiaryActivityEntry, TimeBlock } from '../models/TimeBlock'
import { TimesheetAuthorLabel } from '../parts/TimesheetAuthorLabel'

interface TimeBlockRowProps {
  timeBlock: TimeBlock
  orderTaskStore: OrderTaskStore
  isReadOnly: boolean
}

/** One worker's part of a task. */
export const TimeBlockRow = observer(function TimeBlockRow(props: TimeBlockRowProps) {
  const { timeBlock, orderTaskStore, isReadOnly } = props
  const { worker, time, timesheet, asset, allowances, workItems, activities = [] } = timeBlock
  const { isEditingSiteDiary } = SiteDiaryEditState
  const warnings = OrderTaskWarningsStore.getOrderTaskWarnings(orderTaskStore.orderTask.id)
  return (
    <div
      className={`site-diary-block ${isReadOnly || timesheet?.isApproved ? 'locked' : ''}`}
      data-testid="worker"
    >
      <span className="site-diary-block-name">
        <Avatar imageUrl={worker.avatar} text={worker.name} size="small" textSize="large" />
        {timesheet?.isApproved ? (
          <Icon name="lock" color="hint" />
        ) : (
          !isEditingSiteDiary &&
          warnings.getWorkerOverlappingWarning(worker.id) && <Icon name="warning" color="error" />
        )}
      </span>
      <div className="site-diary-block-details">
        <TimeBlockTimes time={time} within={orderTaskStore.schedule} />
        {asset && <Avatar imageUrl={asset.profile_image} text={asset.name} size="small" textSize="large" />}
        {FeatureFlags.site_diary_activities.isEnabled()
          ? activities.map((entry, at) => <ActivityDurationRow key={at} {...entry} />)
          : workItems.map(({ code, time: booked }) => (
              <div key={code.id} className="site-diary-block-row" data-testid="work-items">
                <Typography color="hint">{code.code}</Typography>
                <Typography>{formatDurationHours(booked.total)}</Typography>
              </div>
            ))}
        {allowances.length > 0 && (
          <Typography dataTestId="allowances">
            {`${t('Allowances')}: ${allowances.map(({ name }) => name).join(', ')}`}
          </Typography>
        )}
        <TimesheetAuthorLabel timesheet={timesheet} />
      </div>
    </div>
  )
})

/** Times outside the plan stand out. */
const TimeBlockTimes = ({ time, within }: { time: BlockTime; within: BlockTime }) => (
  <div className="site-diary-block-row">
    <span>
      <Typography inline color={time.start < within.start ? 'warning' : undefined}>
        {formatMinutesAs12Hour(time.start)}
      </Typography>
      {' - '}
      <Typography inline color={time.end > within.end ? 'warning' : undefined}>
        {formatMinutesAs12Hour(time.end)}
      </Typography>
    </span>
    <Typography>{formatDurationHours(time.total)}</Typography>
  </div>
)

const ActivityDurationRow = ({ activity, start_datetime, end_datetime }: DiaryActivityEntry) => (
  <div className="site-diary-block-row">
    <Typography color="hint">{activity.name}</Typography>
    <Typography dataTestId="totalTime">
      {formatDurationHours(minutesFrom(start_datetime, end_datetime))}
    </Typography>
  </div>
)
