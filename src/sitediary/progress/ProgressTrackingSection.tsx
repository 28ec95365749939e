import { FormSheet } from '#/components/kit/FormSheet'
import { t } from '#/foundation/texts/translator'
import { RecordsSection } from '../parts/RecordsSection'
import type { SectionProps } from '../parts/SectionProps'
import { AddProgressFlow } from './AddProgressFlow'
import { EditProgressPage } from './EditProgressPage'
import { useOrderProgress } from './orderProgress'
import { ProgressEntryCard } from './ProgressEntryCard'

/** How much was done that day of each activity whose work is measured. */
export function ProgressTrackingSection({ siteDiaryIdentifier, siteDiary }: SectionProps) {
  const { progressOf, refetch } = useOrderProgress(siteDiaryIdentifier)
  const shared = { siteDiaryIdentifier, progressOf, onSaved: () => void refetch().catch(console.error) }
  return (
    <RecordsSection
      title={t('siteDiary.progress')}
      addText={t('siteDiary.addProgressButton')}
      records={siteDiary.orderActivityActuals ?? []}
      renderRecord={(entry, open) => (
        <ProgressEntryCard
          key={entry.id}
          entry={entry}
          progress={progressOf(entry.activity?.activityId)}
          onEdit={open}
        />
      )}
      renderSheet={({ record, ...sheet }) => (
        <FormSheet {...sheet}>
          {record ? (
            <EditProgressPage {...shared} entry={record} />
          ) : (
            <AddProgressFlow {...shared} siteDiary={siteDiary} />
          )}
        </FormSheet>
      )}
    />
  )
}
