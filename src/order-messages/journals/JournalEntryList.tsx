import { useState } from 'react'
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { FullScreenDialog } from '#/components/classic/FullScreenDialog'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { SkeletonLines } from '#/components/classic/SkeletonLines'
import { Typography } from '#/components/classic/Typography'
import type { JournalEntry } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { JournalCard } from './JournalCard'
import { JournalEntryForm } from './JournalEntryForm'
import { useJournalEntries } from './useJournalEntries'
import './journals.css'

interface JournalEntryListProps {
  journalModule: string
  identifier: string
  /** The panel in which an entry is read or written. */
  isModalOpen: boolean
  toggleModal: (isOpen: boolean) => void
}

export function JournalEntryList(props: JournalEntryListProps) {
  const { journalModule, identifier, isModalOpen, toggleModal } = props
  const { entries, isLoading, hasMore, loadMore, add } = useJournalEntries(journalModule, identifier)
  const [selected, setSelected] = useState<JournalEntry | null>(null)
  const close = () => {
    toggleModal(false)
    setSelected(null)
  }
  return (
    <div className="journal-list">
      {isLoading
        ? [1, 2, 3].map((card) => (
            <SkeletonLines key={card} dataTestId="loading-card" loadingTextProps={{ height: 'medium' }} />
          ))
        : entries.map((entry) => (
            <JournalCard
              key={entry.id}
              journal={entry}
              onClick={() => {
                setSelected(entry)
                toggleModal(true)
              }}
            />
          ))}
      {!isLoading && entries.length === 0 && <EmptyStateNotice primaryText={t('journal.empty')} />}
      {!isLoading && hasMore && (
        <GlobalButton buttonText={t('journal.loadMore')} variant="ghost" fullWidth onClick={loadMore} />
      )}
      {!isLoading && !hasMore && entries.length > 0 && (
        <Typography color="hint" className="journal-list-end">
          {t('noMoreItems', t('journals'))}
        </Typography>
      )}
      <FullScreenDialog isOpen={isModalOpen} onClose={close}>
        <JournalEntryForm
          journal={selected}
          identifier={identifier}
          onClose={close}
          onJournalSubmit={(entry) => {
            add(entry)
            LegacyAnalytics.track('Allocations', 'Journals', 'Created Legacy', {
              hasAttachment: !!entry.attachment,
            })
          }}
        />
      </FullScreenDialog>
    </div>
  )
}
