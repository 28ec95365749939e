import type { CardRows } from '#/components/classic/cards/CardItem'
import { makeClientRow, makeTimeRangeRow } from '#/components/classic/cards/cardRows'
import type { LegacyTimesheet } from '#/data/queryapi/records'
import { statusPaletteColor } from '#/foundation/theme/statusPaletteColor'
import { t } from '#/foundation/texts/translator'
import { makeFormattedDate } from '#/util/formattedDate'

interface ShownRows {
  showWorker?: boolean
  showDate?: boolean
}

function getLegacyTimesheetRows(timesheet: LegacyTimesheet, { showWorker, showDate }: ShownRows): CardRows {
  const { user, task, submitted_date, start_time, end_time, break_time, total_time } = timesheet
  const time = makeTimeRangeRow(
    () => start_time!,
    () => end_time!,
    'Time',
    'time',
  )
  return [
    showWorker && { label: 'Worker', text: user?.full_name, icon: 'user' },
    makeClientRow(timesheet),
    { label: 'Task', text: task ? task.name : t('ArchivedTask'), icon: 'task' },
    showDate && {
      label: 'Date',
      text: submitted_date && makeFormattedDate(submitted_date).as('longStringDate'),
      icon: 'date',
    },
    time && {
      ...time,
      secondaryText: `${t('Break')}: ${t('timesheet.breakTime', Number(break_time) || 0)}, ${t('TotalTime')}: ${total_time} H`,
    },
  ]
}

/** The card of a timesheet in a list, without what can be done with it there. */
export const legacyTimesheetCard = (timesheet: LegacyTimesheet, shown: ShownRows) => ({
  key: String(timesheet.id),
  rows: getLegacyTimesheetRows(timesheet, shown),
  topRightText: timesheet.signature && [t('Signed'), timesheet.signature_name].filter(Boolean).join(': '),
  statusColor: statusPaletteColor(timesheet.is_approved ? 'approved' : 'pending'),
})
