import { useState } from 'react'
import { MissingRecord } from '#/components/classic/MissingRecord'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import type { DiaryNote } from '../models/diaryRecords'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { SiteDiaryLoader } from '../parts/SiteDiaryLoader'
import { SiteDiaryNoteForm } from './SiteDiaryNoteForm'

export const EditSiteDiaryNote = ({ match: { params } }: RouteProps<'/siteDiary/:id/note/:noteId'>) => (
  <SiteDiaryLoader siteDiaryId={params.id}>
    <KnownNote id={params.noteId} />
  </SiteDiaryLoader>
)

function KnownNote({ id }: Pick<DiaryNote, 'id'>) {
  const { selectedOrderStore } = SiteDiaryStore
  const [note] = useState(() => selectedOrderStore?.notes.find((one) => one.id === id))
  if (!note)
    return <MissingRecord title="siteDiary.editNote" icon="warning" reason={t('siteDiary.entryNotFound')} />
  return (
    <SiteDiaryNoteForm
      title={t('siteDiary.editNote')}
      note={{ description: note.description ?? '', attachment: note.attachment }}
      onSave={(changed) => selectedOrderStore?.updateNote({ ...changed, id })}
    />
  )
}
