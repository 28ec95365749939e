import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { IconButton } from '#/components/classic/IconButton'
import { ImageModal } from '#/components/classic/ImageModal'
import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { DiaryNote } from '../models/diaryRecords'
import { SiteDiarySectionHeader } from '../parts/SiteDiarySectionHeader'
import { trackSiteDiaryEvent } from '../parts/trackSiteDiaryEvent'
import { openId, type SummarySectionProps } from './SummarySection'

/** What the supervisor has written down, with photos. */
export const OrderSummaryNotes = observer(function OrderSummaryNotes(props: SummarySectionProps) {
  const { order, canEdit, onOrderChanged } = props
  const [isOpen, setOpen] = useState(true)
  const [viewed, setViewed] = useState<DiaryNote | null>(null)
  const { notes } = order
  const remove = ({ id }: DiaryNote) => {
    trackSiteDiaryEvent('Notes', 'Delete')
    order.removeNote(id)
    onOrderChanged()
  }
  const add = () => RouteStore.pushModal('/siteDiary/:id/note/add', { id: openId() })
  const edit = ({ id }: DiaryNote) =>
    RouteStore.pushModal('/siteDiary/:id/note/:noteId', { id: openId(), noteId: id })
  const picture = viewed?.attachment
  return (
    <section data-testid="notes-section">
      <SiteDiarySectionHeader
        text="siteDiary.notes"
        isExpanded={notes.length > 0 ? isOpen : undefined}
        onExpand={() => setOpen(!isOpen)}
        button={canEdit ? { buttonText: t('siteDiary.addNote'), onClick: add } : undefined}
      />
      {isOpen &&
        notes.map((note, at) => (
          <div key={note.id} data-testid="note-item">
            <div className="site-diary-item">
              <button type="button" disabled={!canEdit} onClick={() => edit(note)}>
                <Typography color="hint">{`${t('siteDiary.note')} ${at + 1}`}</Typography>
                <Typography dataTestId="description" className="site-diary-note">
                  {note.description}
                </Typography>
              </button>
              {canEdit && (
                <IconButton name="close" color="error" label={t('Remove')} onClick={() => remove(note)} />
              )}
            </div>
            {note.attachment?.url && (
              <button type="button" className="site-diary-note-picture" onClick={() => setViewed(note)}>
                <img src={note.attachment.url} alt={t('siteDiary.noteAttachment')} data-testid="file" />
              </button>
            )}
          </div>
        ))}
      <ImageModal
        isOpen={!!viewed}
        hideOptions
        onClose={() => setViewed(null)}
        image={picture?.url ? { name: picture.name, url: picture.url } : null}
      />
    </section>
  )
})
