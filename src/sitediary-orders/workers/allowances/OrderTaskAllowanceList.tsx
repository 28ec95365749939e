import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { AppBar } from '#/components/classic/AppBar'
import { FooterButtonBar } from '#/components/classic/FooterButtonBar'
import type { SelectableItem } from '#/components/classic/lists/SelectableItem'
import { SelectableList } from '#/components/classic/lists/SelectableList'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import { getAllowanceList } from '#/data/queryapi/reads'
import { useDocumentTitle } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { OrderTaskStore } from '../../models/OrderTaskStore'
import type { Named } from '../../models/TimeBlock'
import { SiteDiarySearchHeader } from '../../parts/SiteDiarySearchHeader'
import { trackSiteDiaryEvent } from '../../parts/trackSiteDiaryEvent'
import { inOrderTask } from '../inOrderTask'
import { AllowanceWorkersDialog } from './AllowanceWorkersDialog'
import { giveAllowance, workersWith } from './workerAllowances'
import '../workers.css'

/** Who of an order task gets which allowance: the last step of its hours. */
const Allowances = observer(function Allowances({ orderTask }: { orderTask: OrderTaskStore }) {
  const { name } = orderTask.orderTask.task
  /** With those who had it when the list of workers was opened. */
  const [chosen, setChosen] = useState<{ allowance: Named; workerIds: readonly number[] } | null>(null)
  const [search, setSearch] = useState('')
  const [isTyping, setTyping] = useState(false)
  const [givenTimes, setGivenTimes] = useState(0)
  const list = usePagedFetch(
    `allowances ${search}`,
    () => getAllowanceList({ search, orderBySortOrder: true }),
    Infinity,
  )
  const isLoading = isTyping || list.isLoading
  useDocumentTitle(name)

  const finish = () => {
    orderTask.setIsAllocated(true)
    RouteStore.popModal()
  }
  const toItem = ({ id, name: primary }: Named): SelectableItem => {
    const { length } = workersWith(orderTask, id)
    const mark = { isSelected: true, icon: { name: 'timer', size: 'medium' } } as const
    return {
      value: id,
      primary,
      hideSelectedIcon: true,
      ...(length > 0 && { ...mark, secondary: t('siteDiary.allowancesApplied', length) }),
    }
  }
  const choose = ({ value, primary }: SelectableItem) => {
    const allowance = { id: Number(value), name: primary as string }
    setChosen({ allowance, workerIds: workersWith(orderTask, allowance.id) })
  }
  return (
    <div className="site-diary-page">
      <AppBar title={name} onBack={() => RouteStore.pop()} />
      <SiteDiarySearchHeader
        // It is empty again when an allowance has been given.
        key={`after ${givenTimes}`}
        title={t('Allowances')}
        onTypingStart={() => setTyping(true)}
        onSearch={(text) => {
          trackSiteDiaryEvent('Allowance List', 'Search')
          setTyping(false)
          setSearch(text)
        }}
      />
      <div className="site-diary-scroll">
        <SelectableList
          items={isLoading ? [] : list.nodes.map(toItem)}
          isLoading={isLoading}
          onItemClick={choose}
        />
      </div>
      <FooterButtonBar buttons={[{ buttonText: t('Done'), onClick: finish }]} />
      {chosen && (
        <AllowanceWorkersDialog
          {...chosen}
          orderTask={orderTask}
          onClose={(workerIds) => {
            giveAllowance(orderTask, chosen.allowance, workerIds, chosen.workerIds)
            setChosen(null)
            setSearch('')
            setGivenTimes(givenTimes + 1)
          }}
        />
      )}
    </div>
  )
})

export const OrderTaskAllowanceList = inOrderTask(Allowances)
