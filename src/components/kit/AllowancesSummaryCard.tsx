import { t } from '#/foundation/texts/translator'
import { ReadOnlyRows } from './ReadOnlyRows'

export function AllowancesSummaryCard({ allowances }: { allowances?: readonly { name: string }[] | null }) {
  if (!allowances?.length) return null
  return <ReadOnlyRows header={t('Allowances')} rows={allowances.map(({ name }) => ({ value: name }))} />
}
