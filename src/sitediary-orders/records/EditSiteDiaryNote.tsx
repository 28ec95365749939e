import { useState } from 'react'
import { MissingRecord } from '#/components/classic/MissingRecord'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { inDiary } from '../parts/inDiary'
import { SiteDiaryNoteForm } from './SiteDiaryNoteForm'

export const EditSiteDiaryNote = inDiary(function KnownNote({
  match,
}: RouteProps<'/siteDiary/:id/note/:noteId'>) {
  const id = match.params.noteId
  const { selectedOrderStore } = SiteDiaryStore
  const [note] = useState(() => selectedOrderStore?.notes.find((one) => one.id === id))
  if (!note)
    return <MissingRecord title="siteDiary.editNote" icon="warning" reason={t('siteDiary.entryNotFound')} />
  return (
    <SiteDiaryNoteForm
      title={t('siteDiary.editNote')}
      id={id}
      note={{ description: note.description ?? '', attachment: note.attachment }}
      onSave={(changed) => selectedOrderStore?.updateNote({ ...changed, id })}
    />
  )
})
