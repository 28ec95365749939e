import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Avatar } from '#/components/classic/Avatar'
import { FooterButtonBar } from '#/components/classic/FooterButtonBar'
import { FullScreenDialog } from '#/components/classic/FullScreenDialog'
import type { SelectableItem } from '#/components/classic/lists/SelectableItem'
import { SelectableList } from '#/components/classic/lists/SelectableList'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import type { User } from '#/data/queryapi/records'
import { getuserList } from '#/data/queryapi/reads'
import { t } from '#/foundation/texts/translator'
import type { OrderTaskStore } from '../models/OrderTaskStore'
import type { TimeBlock } from '../models/TimeBlock'
import { SiteDiarySearchHeader } from '../parts/SiteDiarySearchHeader'

interface AddWorkerPanelProps {
  orderTask: OrderTaskStore
  isOpen: boolean
  onSelect: (worker: TimeBlock | User) => void
  onClose: () => void
}

const option = ({ id, name, avatar }: TimeBlock['worker']): SelectableItem => ({
  value: id,
  primary: { label: name, element: <Avatar size="small" textSize="large" imageUrl={avatar} text={name} /> },
  hideSelectedIcon: true,
})

/** Offers whoever was planned in for the order task, and everybody else of the tenant. */
export const AddWorkerPanel = observer(function AddWorkerPanel(props: AddWorkerPanelProps) {
  const { orderTask, isOpen, onSelect, onClose } = props
  const [search, setSearch] = useState('')
  const [isTyping, setTyping] = useState(false)
  // The search field goes with the panel, and its last text with it.
  if (!isOpen && isTyping) setTyping(false)
  const found = usePagedFetch(`workers ${search}`, () => getuserList({ query: search }), Infinity)
  const { scheduledWorkers } = orderTask
  const isFree = (id: number) => !orderTask.getWorkerTimeBlock(id)

  const scheduled = scheduledWorkers.filter(({ worker }) => isFree(worker.id))
  const loose = isTyping
    ? []
    : found.nodes.filter(({ id }) => isFree(id) && scheduledWorkers.every(({ worker }) => worker.id !== id))
  const groups = [
    { groupTitle: t('siteDiary.scheduledWorkers'), items: scheduled.map(({ worker }) => option(worker)) },
    {
      groupTitle: t('siteDiary.looseWorkers'),
      items: loose.map(({ id, full_name, user_pic }) => option({ id, name: full_name, avatar: user_pic })),
    },
  ]
  const select = ({ value }: SelectableItem) => {
    const worker =
      scheduled.find((block) => block.worker.id === value) ?? loose.find(({ id }) => id === value)
    if (worker) onSelect(worker)
  }
  return (
    <FullScreenDialog isOpen={isOpen} onClose={onClose}>
      <SiteDiarySearchHeader
        title={t('siteDiary.addWorker')}
        defaultSearch={search}
        onTypingStart={() => setTyping(true)}
        onSearch={(text) => {
          setTyping(false)
          setSearch(text)
        }}
      />
      <div className="site-diary-scroll">
        <SelectableList
          items={scheduled.length ? groups : groups.slice(1)}
          isLoading={isTyping || found.isLoading}
          onItemClick={select}
        />
      </div>
      <FooterButtonBar
        buttons={[{ buttonText: t('Cancel'), variant: 'ghost', color: 'secondary', onClick: onClose }]}
      />
    </FullScreenDialog>
  )
})
