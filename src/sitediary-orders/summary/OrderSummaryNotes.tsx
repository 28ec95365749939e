import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { ImageModal } from '#/components/classic/ImageModal'
import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { DiaryNote } from '../models/diaryRecords'
import { trackSiteDiaryEvent } from '../parts/trackSiteDiaryEvent'
import { openId, SummaryRecord, SummarySection, type OfSummary } from './SummarySection'

/** What the supervisor has written down, with photos. */
export const OrderSummaryNotes = observer(function OrderSummaryNotes(props: OfSummary) {
  const { order, canEdit, onOrderChanged } = props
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
    <>
      <SummarySection
        title="siteDiary.notes"
        button={canEdit && { buttonText: t('siteDiary.addNote'), onClick: add }}
        testId="notes-section"
      >
        {notes.map((note, at) => (
          <div key={note.id} data-testid="note-item">
            <SummaryRecord canEdit={canEdit} onEdit={() => edit(note)} onRemove={() => remove(note)}>
              <Typography color="hint">{`${t('siteDiary.note')} ${at + 1}`}</Typography>
              <Typography dataTestId="description" className="site-diary-note">
                {note.description}
              </Typography>
            </SummaryRecord>
            {note.attachment?.url && (
              <button type="button" className="site-diary-note-picture" onClick={() => setViewed(note)}>
                <img src={note.attachment.url} alt={t('siteDiary.noteAttachment')} data-testid="file" />
              </button>
            )}
          </div>
        ))}
      </SummarySection>
      <ImageModal
        isOpen={!!viewed}
        hideOptions
        onClose={() => setViewed(null)}
        image={picture?.url ? { name: picture.name, url: picture.url } : null}
      />
    </>
  )
})
