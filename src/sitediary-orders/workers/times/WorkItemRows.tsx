import { useEffect, useState } from 'react'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { SelectInput } from '#/components/classic/inputs/SelectInput'
import { TimeInput } from '#/components/classic/inputs/TimeInput'
import type { SelectableItem } from '#/components/classic/lists/SelectableItem'
import { SwipeToDelete } from '#/components/kit/swipe/SwipeToDelete'
import { t } from '#/foundation/texts/translator'
import { parseTimeToMinutes } from '#/util/typedTimes'
import { bookedTime, formatMinutesAsHours, type BlockTime } from '../../models/diaryTime'
import type { OrderTaskStore } from '../../models/OrderTaskStore'
import { SiteDiaryStore } from '../../models/SiteDiaryStore'
import { bookedMinutes, type TimeBlockWorkItem } from '../../models/TimeBlock'
import { TimeCardError } from './TimeCardError'
import { useFreeWorkItems } from './useFreeWorkItems'

interface WorkItemRowsProps {
  orderTask: OrderTaskStore
  /** The whole time, of which they take their hours. */
  time: BlockTime
  workItems: readonly TimeBlockWorkItem[]
  onChange: (workItems: readonly TimeBlockWorkItem[]) => void
  error?: string
}

const toCode = ({ value, primary, secondary }: SelectableItem): TimeBlockWorkItem['code'] => ({
  id: Number(value),
  code: primary as string,
  label: secondary ?? '',
})

/** For which codes the hours were worked. */
export function WorkItemRows({ orderTask, time, workItems, onChange, error }: WorkItemRowsProps) {
  const [isAdding, setAdding] = useState(false)
  const [hasFreeCodes, setHasFreeCodes] = useState(true)
  const add = (code: TimeBlockWorkItem['code']) => {
    const left = time.total - bookedMinutes(workItems)
    onChange([...workItems, { code, time: bookedTime(time.start, Math.max(0, left)) }])
  }
  const codes = { orderTask, workItems, onLookedUp: setHasFreeCodes, isWrong: !!error }
  return (
    <>
      {workItems.map((item, at) => (
        <WorkItemInput
          key={item.code.id}
          {...codes}
          item={item}
          onChange={(changes) => onChange(workItems.with(at, { ...item, ...changes }))}
          onDelete={() => {
            onChange(workItems.toSpliced(at, 1))
            setHasFreeCodes(true)
          }}
        />
      ))}
      {isAdding && <CodeSelect {...codes} onSelect={add} onClosed={() => setAdding(false)} />}
      {error && workItems.length > 0 && <TimeCardError text={error} />}
      {SiteDiaryStore.siteDiarySummary.project?.hasWorkItemCodes && hasFreeCodes && !isAdding && (
        <GlobalButton
          buttonText={t('siteDiary.addWorkItem')}
          variant="ghost"
          onClick={() => setAdding(true)}
        />
      )}
    </>
  )
}

interface CodesProps {
  orderTask: OrderTaskStore
  workItems: readonly TimeBlockWorkItem[]
  isWrong: boolean
  /** Whether there are codes that nobody has taken. */
  onLookedUp: (hasFreeCodes: boolean) => void
}

interface WorkItemInputProps extends CodesProps {
  item: TimeBlockWorkItem
  onChange: (changes: Partial<TimeBlockWorkItem>) => void
  onDelete: () => void
}

function WorkItemInput({ item, onChange, onDelete, ...codes }: WorkItemInputProps) {
  const { code, time } = item
  return (
    <SwipeToDelete tutorialID="site-diary-work-item" onDelete={onDelete}>
      <div className="time-card-work-item">
        <CodeSelect {...codes} code={code} onSelect={(chosen) => onChange({ code: chosen })} />
        <TimeInput
          isNumberInput
          label="Hours"
          placeholder="00:00 H"
          value={formatMinutesAsHours(time.total)}
          errorMessage={codes.isWrong ? ' ' : undefined}
          onChange={(hours) => onChange({ time: bookedTime(time.start, parseTimeToMinutes(hours)) })}
        />
      </div>
    </SwipeToDelete>
  )
}

interface CodeSelectProps extends CodesProps {
  /** Absent for a new one: it is chosen at once, or there is none. */
  code?: TimeBlockWorkItem['code']
  onSelect: (code: TimeBlockWorkItem['code']) => void
  onClosed?: () => void
}

function CodeSelect(props: CodeSelectProps) {
  const { orderTask, workItems, code, isWrong, onSelect, onClosed, onLookedUp } = props
  const { items, isLoading, search, fetch, fetchMore, hasMore } = useFreeWorkItems(
    orderTask,
    workItems,
    onLookedUp,
  )
  const isNew = !code
  useEffect(() => {
    if (isNew) void fetch('')
    // It is open from the start.
    // oxlint-disable-next-line react/exhaustive-deps
  }, [])
  return (
    <SelectInput
      label="Workitem"
      placeholder={t('siteDiary.selectWorkItem')}
      header={t('siteDiary.selectWorkItem')}
      openOnMount={isNew}
      items={items}
      {...{ isLoading }}
      selectedItem={code && { value: code.id, primary: code.code ?? '', secondary: code.label }}
      errorMessage={isWrong ? ' ' : undefined}
      searchValue={search}
      onSearch={(text) => void fetch(text)}
      onLoadMore={fetchMore}
      canLoadMore={hasMore}
      onSelect={(item) => onSelect(toCode(item))}
      onFocusChange={(isFocused) => isFocused && void fetch('')}
      onClosed={onClosed}
    />
  )
}
