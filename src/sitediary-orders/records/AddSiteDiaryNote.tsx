import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { SiteDiaryLoader } from '../parts/SiteDiaryLoader'
import { trackSiteDiaryEvent } from '../parts/trackSiteDiaryEvent'
import { localItemId } from './localItemId'
import { SiteDiaryNoteForm } from './SiteDiaryNoteForm'

export const AddSiteDiaryNote = ({ match: { params } }: RouteProps<'/siteDiary/:id/note/add'>) => (
  <SiteDiaryLoader siteDiaryId={params.id}>
    <SiteDiaryNoteForm
      title={t('siteDiary.addNote')}
      note={{ description: '', attachment: null }}
      onSave={(note) => {
        SiteDiaryStore.selectedOrderStore?.addNote({ ...note, id: localItemId() })
        trackSiteDiaryEvent('Notes', 'Add')
      }}
    />
  </SiteDiaryLoader>
)
