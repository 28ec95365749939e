import { ListRow } from '#/components/kit/ListRow'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { t } from '#/foundation/texts/translator'

/** "3 Workers | No Assets", in the tenant's words. */
const countOf = (count: number, one: string, many: string, none: string) =>
  count === 0 ? t(none) : `${count} ${t(count === 1 ? one : many)}`

interface TeamSummarySectionProps {
  workerCount: number
  assetCount: number
  onClick: () => void
}

export const TeamSummarySection = ({ workerCount, assetCount, onClick }: TeamSummarySectionProps) => (
  <>
    <SectionHeader text={t('Team')} />
    <ListRow
      title={[
        countOf(workerCount, 'Worker', 'Workers', 'NoWorkers'),
        countOf(assetCount, 'Asset', 'Assets', 'NoAssets'),
      ].join(' | ')}
      onClick={onClick}
    />
  </>
)
