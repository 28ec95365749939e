import { useState } from 'react'
import { FooterButtonBar } from '#/components/classic/FooterButtonBar'
import { FullScreenDialog } from '#/components/classic/FullScreenDialog'
import { SelectAllList } from '#/components/classic/inputs/SelectAllList'
import { t } from '#/foundation/texts/translator'
import type { OrderTaskStore } from '../../models/OrderTaskStore'
import type { Named, TimeBlock } from '../../models/TimeBlock'
import { SiteDiarySearchHeader } from '../../parts/SiteDiarySearchHeader'
import { trackSiteDiaryEvent } from '../../parts/trackSiteDiaryEvent'

interface AllowanceWorkersDialogProps {
  allowance: Named
  orderTask: OrderTaskStore
  /** Who gets it so far. */
  workerIds: readonly number[]
  onClose: (workerIds: readonly number[]) => void
}

const toItem = ({ worker }: TimeBlock) => ({ value: worker.id, primary: worker.name })

/** Who gets one allowance. Approved hours stay as they are. */
export function AllowanceWorkersDialog(props: AllowanceWorkersDialogProps) {
  const { allowance, orderTask, workerIds, onClose } = props
  const [search, setSearch] = useState('')
  const [selected, setSelected] = useState(() =>
    orderTask.timeBlocks.filter(({ worker }) => workerIds.includes(worker.id)).map(toItem),
  )
  const offered = orderTask.timeBlocks.filter(
    ({ worker, timesheet }) =>
      !timesheet?.isApproved && worker.name.toLowerCase().includes(search.toLowerCase()),
  )
  const track = (action: string) => trackSiteDiaryEvent('Allowance Workers', action)
  const cancel = () => {
    track('Cancel')
    onClose(workerIds)
  }
  return (
    <FullScreenDialog isOpen onClose={cancel}>
      <SiteDiarySearchHeader
        title={`${t('Allowance')}: ${allowance.name}`}
        onSearch={(text) => {
          track('Search')
          setSearch(text)
        }}
      />
      <SelectAllList
        hasSelectAll
        items={offered.map(toItem)}
        selected={selected}
        onChange={(workers) => {
          track('Select')
          setSelected(workers as typeof selected)
        }}
      />
      <FooterButtonBar
        buttons={[
          { buttonText: t('Cancel'), variant: 'ghost', color: 'secondary', onClick: cancel },
          {
            buttonText: t('Save'),
            onClick: () => {
              track('Apply')
              onClose(selected.map(({ value }) => value))
            },
          },
        ]}
      />
    </FullScreenDialog>
  )
}
