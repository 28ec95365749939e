import { t } from '#/foundation/texts/translator'
import { ReadOnlyRows } from './ReadOnlyRows'

export function BreakSummaryCard({ breakMinutes }: { breakMinutes?: number | null }) {
  const value = Number.isFinite(breakMinutes) ? t('timesheet.breakTime', breakMinutes!) : ''
  return <ReadOnlyRows header={t('Break')} rows={[{ label: t('timesheet.time'), value }]} />
}
