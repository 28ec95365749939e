import { t } from '#/foundation/texts/translator'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { inDiary } from '../parts/inDiary'
import { trackSiteDiaryEvent } from '../parts/trackSiteDiaryEvent'
import { localItemId } from './localItemId'
import { SiteDiaryNoteForm } from './SiteDiaryNoteForm'

export const AddSiteDiaryNote = inDiary(() => (
  <SiteDiaryNoteForm
    title={t('siteDiary.addNote')}
    note={{ description: '', attachment: null }}
    onSave={(note) => {
      SiteDiaryStore.selectedOrderStore?.addNote({ ...note, id: localItemId() })
      trackSiteDiaryEvent('Notes', 'Add')
    }}
  />
))
