import { IonIcon } from '@ionic/react'
import { imageOutline } from 'ionicons/icons'
import { FormSheet } from '#/components/kit/FormSheet'
import { ListRow } from '#/components/kit/ListRow'
import { t } from '#/foundation/texts/translator'
import { RecordsSection } from '../parts/RecordsSection'
import type { SectionProps } from '../parts/SectionProps'
import { NoteSheet } from './NoteSheet'

/** What the supervisor wants to remember of the day, with a picture if it says more. */
export const NotesSection = ({ siteDiaryIdentifier, siteDiary }: SectionProps) => (
  <RecordsSection
    title={t('siteDiary.notes')}
    addText={t('siteDiary.notes.addButton')}
    records={siteDiary.notes ?? []}
    renderRecord={({ id, description, attachment }, open) => (
      <ListRow
        key={id}
        title={description || t('siteDiary.attachment')}
        titleColor={description ? 'primary' : undefined}
        onClick={open}
      >
        {attachment && <IonIcon icon={imageOutline} aria-label={t('Image')} />}
      </ListRow>
    )}
    renderSheet={({ record, ...sheet }) => (
      <FormSheet {...sheet}>
        <NoteSheet siteDiaryIdentifier={siteDiaryIdentifier} note={record} />
      </FormSheet>
    )}
  />
)
