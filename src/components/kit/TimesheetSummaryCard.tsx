/*
 * Turns a timesheet into labelled rows for ReadOnlyRows, and passes on two further summary cards
 * so that callers can import them from here.
 */
import { t } from '#/foundation/texts/translator'
import { ReadOnlyRows } from './ReadOnlyRows'

export { AllowancesSummaryCard } from './AllowancesSummaryCard'
export { BreakSummaryCard } from './BreakSummaryCard'

type Named = { name?: string | null } | null

export interface TimesheetSummaryCardProps {
  timesheet: { site?: Named; location?: string | null; workerRole?: Named; asset?: Named }
}

/** Where and as what the worker worked. */
export function TimesheetSummaryCard({ timesheet }: TimesheetSummaryCardProps) {
  // The rows for site and task stay even without a name, while an empty location or a missing
  // asset drops its row.
  const { site, location, workerRole, asset } = timesheet
  return (
    <ReadOnlyRows
      rows={[
        { label: t('timesheet.details.clientProject'), value: site?.name },
        ...(location ? [{ label: t('timesheet.location'), value: location }] : []),
        { label: t('Task'), value: workerRole?.name },
        ...(asset ? [{ label: t('Asset'), value: asset.name }] : []),
      ]}
    />
  )
}
