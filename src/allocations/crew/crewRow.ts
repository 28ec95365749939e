import type { CheckboxItem } from '#/components/classic/CheckboxList'
import type { CrewAllocation } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { statusPaletteColor } from '#/foundation/theme/statusPaletteColor'
import { timeRangeText } from '#/util/dates'

type Member = CrewAllocation['my_team'][number]

/** Who it is, at what and when they work, and whether their timesheet is in. */
export function crewRow(member: Member): Pick<CheckboxItem, 'text' | 'secondary' | 'statusColor'> {
  const { user, timesheet, order_task: task, status } = member
  const work = [task.task.name, task.description && `(${task.description})`].filter(Boolean).join(' ')
  return {
    text: timesheet ? t('full.name.submitted.sheet', user.full_name) : user.full_name,
    secondary: [work, timeRangeText(member)].filter(Boolean).join('. '),
    statusColor: statusPaletteColor(status.name),
  }
}
