import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { Icon } from '#/components/classic/Icon'
import { LabelledIcon } from '#/components/classic/LabelledIcon'
import { Typography } from '#/components/classic/Typography'
import { SwipeTutorial } from '#/components/kit/swipe/SwipeTutorial'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { OrderTaskStore } from '../models/OrderTaskStore'
import { OrderTaskWarningsStore, SiteDiaryWarningCode } from '../overlaps/OrderTaskWarningsStore'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { trackSiteDiaryEvent } from '../parts/trackSiteDiaryEvent'
import { openId } from './SummarySection'
import { TimeBlockRow } from './TimeBlockRow'

const allCodes = Object.values(SiteDiaryWarningCode)

interface OrderTaskSectionProps {
  orderTaskStore: OrderTaskStore
  canEdit: boolean
}

/** One task: when it was worked by how many; opened, each worker's hours. */
export const OrderTaskSection = observer(function OrderTaskSection(props: OrderTaskSectionProps) {
  const { orderTaskStore, canEdit } = props
  const [isOpen, setOpen] = useState(false)
  const { orderTask, timeBlocks, isAllocated } = orderTaskStore
  const { isEditingSiteDiary } = SiteDiaryEditState
  const isWorked = !orderTaskStore.isNotWorked
  // What was handed in as worked stays so.
  const canSwipe = canEdit && !(isEditingSiteDiary && isWorked)
  const entity = { entity_id: orderTask.id }
  const times = `${orderTaskStore.earliestShiftDisplay} - ${orderTaskStore.latestShiftDisplay}`
  const planned = `${orderTaskStore.scheduledStartTime} - ${orderTaskStore.scheduledEndTime}`

  const expand = () => {
    if (!isOpen) trackSiteDiaryEvent('Order Task', 'Expand', entity)
    setOpen(!isOpen)
  }
  const edit = () => {
    trackSiteDiaryEvent('Order Task', 'Edit', entity)
    RouteStore.pushModal('/siteDiary/:id/orderTask/:orderTaskId/workers', {
      id: openId(),
      orderTaskId: orderTask.id,
    })
  }

  return (
    <section aria-label={orderTask.task.name}>
      <SwipeTutorial
        tutorialID={canSwipe ? 'site-diary-order-task-card' : undefined}
        autoClose
        disabled={!canSwipe}
        right={[
          {
            text: t(isWorked ? 'siteDiary.notWorked' : 'siteDiary.worked'),
            className: isWorked ? 'site-diary-not-worked' : 'site-diary-worked',
            onPress: () => orderTaskStore.setIsNotWorked(isWorked),
          },
        ]}
      >
        <div className="site-diary-task" data-testid="order-task-card">
          <button type="button" disabled={!isWorked} aria-expanded={isWorked && isOpen} onClick={expand}>
            <span className="site-diary-task-time">
              <Typography color="hint" dataTestId="time" noPadding>
                {times}
              </Typography>
              {isWorked && <Icon name={isOpen ? 'viewLess' : 'dropDown'} color="hint" />}
            </span>
            <Typography dataTestId="task">{orderTask.task.name}</Typography>
            <Typography color="hint" dataTestId="task-description" noPadding>
              {orderTask.description}
            </Typography>
            {isWorked && (
              <span className="site-diary-task-time">
                <LabelledIcon
                  name="workers"
                  color="hint"
                  dataTestId="workers-qty"
                  text={`${timeBlocks.length} / ${orderTaskStore.quantityForSelectedDate}`}
                />
                <TaskNotice orderTaskStore={orderTaskStore} />
              </span>
            )}
          </button>
          <div className="site-diary-task-side">
            {canEdit && isWorked && (
              <GlobalButton
                variant="ghost"
                noSidePadding
                buttonText={t(isEditingSiteDiary || isAllocated ? 'Edit' : 'siteDiary.getstarted')}
                onClick={edit}
              />
            )}
            {isWorked ? (
              orderTaskStore.totalTimeDisplay && (
                <LabelledIcon
                  name="timer"
                  color="hint"
                  dataTestId="total-time"
                  text={orderTaskStore.totalTimeDisplay}
                />
              )
            ) : (
              <Typography color="disabled">{t('siteDiary.notWorked')}</Typography>
            )}
          </div>
        </div>
      </SwipeTutorial>
      {isOpen && isWorked && (
        <>
          {times !== planned && (
            <Typography color="hint" className="site-diary-planned">
              {`${t('Scheduled')}: ${planned}`}
            </Typography>
          )}
          {timeBlocks.map((timeBlock) => (
            <TimeBlockRow
              key={timeBlock.worker.id}
              {...{ timeBlock, orderTaskStore }}
              isReadOnly={!canEdit}
            />
          ))}
        </>
      )}
    </section>
  )
})

/** How many workers clash, else how many timesheets can't be changed any more. */
const TaskNotice = observer(function TaskNotice({ orderTaskStore }: { orderTaskStore: OrderTaskStore }) {
  const { orderTask, approvedTimesheetCount } = orderTaskStore
  const clashes = OrderTaskWarningsStore.getOrderTaskWarnings(orderTask.id).getWarningCount(allCodes)
  if (clashes) return <LabelledIcon name="warning" color="error" text={String(clashes)} />
  if (approvedTimesheetCount)
    return <LabelledIcon name="lock" color="hint" text={String(approvedTimesheetCount)} />
  return null
})
