import { useState } from 'react'
import { FormSheet } from '#/components/kit/FormSheet'
import { t } from '#/foundation/texts/translator'
import { AddSectionButton } from '../parts/AddSectionButton'
import { SectionAccordion } from '../parts/SectionAccordion'
import type { SectionProps } from '../parts/SectionProps'
import { AddProgress } from './AddProgress'
import { EditProgress } from './EditProgress'
import { type ProgressEntry, useOrderProgress } from './orderProgress'
import { ProgressEntryCard } from './ProgressEntryCard'

/** How much was done that day of each activity whose work is measured. */
export function ProgressSection({ siteDiaryIdentifier, siteDiary }: SectionProps) {
  const { progressOf, refetch } = useOrderProgress(siteDiaryIdentifier)
  const [isOpen, setOpen] = useState(false)
  const [entry, setEntry] = useState<ProgressEntry>()
  const entries = siteDiary.orderActivityActuals ?? []
  const open = (next?: ProgressEntry) => {
    setEntry(next)
    setOpen(true)
  }
  const shared = { siteDiaryIdentifier, progressOf, onSaved: () => void refetch().catch(console.error) }
  return (
    <>
      {entries.length === 0 ? (
        <AddSectionButton text={t('siteDiary.addProgressButton')} onClick={() => open()} />
      ) : (
        <SectionAccordion title={t('siteDiary.progress')} action={{ text: t('Add'), onClick: () => open() }}>
          {entries.map((each) => (
            <ProgressEntryCard
              key={each.id}
              entry={each}
              progress={progressOf(each.activity?.activityId)}
              onEdit={() => open(each)}
            />
          ))}
        </SectionAccordion>
      )}
      <FormSheet isOpen={isOpen} onClose={() => setOpen(false)}>
        {entry ? (
          <EditProgress {...shared} entry={entry} isGone={!entries.some(({ id }) => id === entry.id)} />
        ) : (
          <AddProgress {...shared} siteDiary={siteDiary} />
        )}
      </FormSheet>
    </>
  )
}
