import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Avatar } from '#/components/classic/Avatar'
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { FormPage } from '#/components/classic/FormPage'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { Typography } from '#/components/classic/Typography'
import { FlipList, FlipListItem } from '#/components/kit/swipe/FlipListItem'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { TimeBlock } from '../models/TimeBlock'
import { TimesheetAuthorLabel } from '../parts/TimesheetAuthorLabel'
import { AddWorkerPanel } from './AddWorkerPanel'
import { addToCrew } from './crew'
import { inOrderTask, type OrderTaskProps } from './inOrderTask'
import './workers.css'

/** Who worked on one order task. */
const Crew = observer(function Crew({
  match: { params },
  orderTask,
}: OrderTaskProps<'/siteDiary/:id/orderTask/:orderTaskId/workers'>) {
  // Whoever is added comes last, where the supervisor looks.
  const [order, setOrder] = useState(() => orderTask.timeBlocks.map(({ worker }) => worker.id))
  /** Each opening of the panel, so that the end of a choice closes no later one. */
  const [panel, setPanel] = useState<object | null>(null)
  const selected = order.flatMap((id) => orderTask.getWorkerTimeBlock(id) ?? [])

  const add = async (worker: TimeBlock['worker']) => {
    setOrder((before) => [...before.filter((other) => other !== worker.id), worker.id])
    await addToCrew(orderTask, worker)
    setPanel((now) => (now === panel ? null : now))
  }
  const goOn = () => {
    orderTask.keepTimes()
    RouteStore.push('/siteDiary/:id/orderTask/:orderTaskId/times', params)
  }
  return (
    <FormPage
      title={t('siteDiary.orderTaskCrew', orderTask.orderTask.task.name)}
      onBack={RouteStore.popModal}
      buttons={[{ buttonText: t('Next'), isDisabled: selected.length === 0, onClick: goOn }]}
    >
      <GlobalButton buttonText={t('siteDiary.addNewWorker')} variant="ghost" onClick={() => setPanel({})} />
      <AddWorkerPanel
        orderTask={orderTask}
        isOpen={!!panel}
        onSelect={(worker) => void add(worker)}
        onClose={() => setPanel(null)}
      />
      <Typography color="hint">{t('siteDiary.selectedWorkers')}</Typography>
      {selected.length === 0 && (
        <EmptyStateNotice
          icon="warning"
          primaryText={t('siteDiary.empty.selectWorkers.primary')}
          secondaryText={t('siteDiary.empty.selectWorkers.secondary')}
        />
      )}
      <div>
        <FlipList>
          {selected.map((block) => (
            <FlipListItem
              key={block.worker.id}
              tutorialID="site-diary-worker-select"
              onDelete={() => orderTask.removeWorkerTime(block.worker.id)}
            >
              <SelectedWorkerRow {...block} />
            </FlipListItem>
          ))}
        </FlipList>
      </div>
    </FormPage>
  )
})

const SelectedWorkerRow = ({ worker, timesheet }: TimeBlock) => (
  <div className="crew-row">
    <Avatar size="small" textSize="large" imageUrl={worker.avatar} text={worker.name} />
    <TimesheetAuthorLabel timesheet={timesheet} />
  </div>
)

export const OrderTaskCrewPicker = inOrderTask(Crew)
