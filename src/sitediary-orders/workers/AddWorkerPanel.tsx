import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Avatar } from '#/components/classic/Avatar'
import { FooterButtonBar } from '#/components/classic/FooterButtonBar'
import { FullScreenDialog } from '#/components/classic/FullScreenDialog'
import type { SelectableItem } from '#/components/classic/lists/SelectableItem'
import { SelectableList } from '#/components/classic/lists/SelectableList'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import { getuserList } from '#/data/queryapi/reads'
import { t } from '#/foundation/texts/translator'
import type { OrderTaskStore } from '../models/OrderTaskStore'
import { workerOf, type TimeBlock } from '../models/TimeBlock'
import { SiteDiarySearchHeader } from '../parts/SiteDiarySearchHeader'

interface AddWorkerPanelProps {
  orderTask: OrderTaskStore
  isOpen: boolean
  onSelect: (worker: TimeBlock['worker']) => void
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
  const planned = orderTask.scheduledWorkers.map(({ worker }) => worker)
  const others = found.nodes.filter((user) => planned.every(({ id }) => id !== user.id)).map(workerOf)
  const isFree = ({ id }: TimeBlock['worker']) => !orderTask.getWorkerTimeBlock(id)

  const scheduled = planned.filter(isFree)
  const loose = isTyping ? [] : others.filter(isFree)
  const groups = [
    { groupTitle: t('siteDiary.scheduledWorkers'), items: scheduled.map(option) },
    { groupTitle: t('siteDiary.looseWorkers'), items: loose.map(option) },
  ]
  const select = ({ value }: SelectableItem) => {
    const worker = [...scheduled, ...loose].find(({ id }) => id === value)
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
