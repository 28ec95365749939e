import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import type { Order } from '#/data/queryapi/records'

export const TaskTab = ({ tasks }: { tasks: Order['order_tasks'] }) => (
  <GroupedCardList
    loadingIcon="task"
    cards={tasks.map(({ id, task, start_time, end_time }) => ({
      key: String(id),
      rowDividers: false,
      rows: [
        { label: 'Name', text: task.name, icon: 'task' },
        { label: 'ShiftDuration', text: [start_time, end_time].filter(Boolean).join(' - ') },
      ],
    }))}
  />
)
