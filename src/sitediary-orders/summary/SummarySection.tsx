import { Children, useState, type ReactNode } from 'react'
import { IconButton } from '#/components/classic/IconButton'
import { t } from '#/foundation/texts/translator'
import type { OrderStore } from '../models/OrderStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { SiteDiarySectionHeader } from '../parts/SiteDiarySectionHeader'

/** What each section of the summary is given. */
export interface OfSummary {
  order: OrderStore
  canEdit: boolean
  onOrderChanged: () => void
}

/** The open diary, as the addresses of its pages have it. */
export const openId = (): string => SiteDiaryStore.siteDiarySummary.id ?? ''

interface SummarySectionProps {
  /** A translation key. */
  title: string
  /** For who may change it. */
  button?: { buttonText: string; onClick: () => void } | false
  testId?: string
  children: ReactNode
}

/** Folds when there is something in it. */
export function SummarySection({ title, button, testId, children }: SummarySectionProps) {
  const [isOpen, setOpen] = useState(true)
  const isEmpty = Children.toArray(children).length === 0
  return (
    <section data-testid={testId}>
      <SiteDiarySectionHeader
        text={title}
        isExpanded={isEmpty ? undefined : isOpen}
        onExpand={() => setOpen(!isOpen)}
        button={button || undefined}
      />
      {isOpen && children}
    </section>
  )
}

interface SummaryRecordProps {
  canEdit: boolean
  onEdit: () => void
  onRemove: () => void
  children: ReactNode
}

/** Something that was written down. */
export const SummaryRecord = ({ canEdit, onEdit, onRemove, children }: SummaryRecordProps) => (
  <div className="site-diary-item">
    <button type="button" disabled={!canEdit} onClick={onEdit}>
      {children}
    </button>
    {canEdit && <IconButton name="close" color="error" label={t('Remove')} onClick={onRemove} />}
  </div>
)
