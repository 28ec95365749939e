import type { SelectableItem } from '#/components/classic/lists/SelectableItem'
import type { ListOptions } from '#/data/queryapi/fetching/ListQueryParams'
import { getProjectWorkItems, getShiftWorkItems } from '#/data/queryapi/reads'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { bookedTime, type BlockTime } from './diaryTime'
import { SiteDiaryStore } from './SiteDiaryStore'
import type { TimeBlockWorkItem } from './TimeBlock'

interface CodeRow {
  id: number
  work_item: { id: number; code: string | null; label: string }
}

export interface WorkItemChoice extends SelectableItem {
  value: number
  primary: string
  secondary: string
}

const toChoice = ({ id, work_item }: CodeRow): WorkItemChoice => ({
  value: id,
  primary: work_item.code ?? '',
  secondary: work_item.label,
  isSelected: false,
})

/** The codes that may be booked against a shift of the project: its own, else those of the project. */
export async function getOrderTaskWorkItems(
  projectId: number,
  orderTaskShift: number | null,
  options: ListOptions = { extra: false },
  search = '',
): Promise<WorkItemChoice[]> {
  const params = { search, loadExtraOptionsArgs: options }
  const own = await getShiftWorkItems({ ...params, orderTaskShift })
  if (own?.length) return own.map(toChoice)
  return ((await getProjectWorkItems({ ...params, projectId })) ?? []).map(toChoice)
}

/** The only code that can be meant, over the whole time of a new worker, when the tenant wants it so. */
export async function defaultWorkItem(
  projectId: number | undefined,
  orderTaskShift: number | null,
  { start, total }: BlockTime,
): Promise<TimeBlockWorkItem | null> {
  if (!projectId || !AppStore.settingIsTrue(PlatformSettingKey.allowDefaultWorkItem)) return null
  const choices = await getOrderTaskWorkItems(projectId, orderTaskShift)
  const [only] = choices
  if (!only || choices.length > 1) return null
  return {
    code: { id: only.value, code: only.primary, label: only.secondary },
    time: bookedTime(start, total),
  }
}

/** Whether there is anything to book the hours of the open diary against. */
export async function orderHasWorkItems(): Promise<boolean> {
  const { selectedOrderStore, siteDiarySummary } = SiteDiaryStore
  const projectId = siteDiarySummary.project?.id
  if (!projectId) return false
  const choices = await Promise.all(
    (selectedOrderStore?.orderTasks ?? []).map(({ orderTask }) =>
      getOrderTaskWorkItems(projectId, orderTask.order_task_shift),
    ),
  )
  return choices.some(({ length }) => length > 0)
}
