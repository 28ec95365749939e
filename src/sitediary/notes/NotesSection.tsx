import { IonIcon } from '@ionic/react'
import { imageOutline } from 'ionicons/icons'
import { useState } from 'react'
import { FormSheet } from '#/components/kit/FormSheet'
import { ListRow } from '#/components/kit/ListRow'
import { t } from '#/foundation/texts/translator'
import { AddSectionButton } from '../parts/AddSectionButton'
import { SectionAccordion } from '../parts/SectionAccordion'
import type { SectionProps } from '../parts/SectionProps'
import { NoteForm, type SiteDiaryNote } from './NoteForm'

/** What the supervisor wants to remember of the day, with a picture if it says more. */
export function NotesSection({ siteDiaryIdentifier, siteDiary }: SectionProps) {
  const notes = siteDiary.notes ?? []
  const [isOpen, setOpen] = useState(false)
  const [note, setNote] = useState<SiteDiaryNote>()
  const open = (next?: SiteDiaryNote) => {
    setNote(next)
    setOpen(true)
  }
  return (
    <>
      {notes.length === 0 ? (
        <AddSectionButton text={t('siteDiary.notes.addButton')} onClick={() => open()} />
      ) : (
        <SectionAccordion title={t('siteDiary.notes')} action={{ text: t('Add'), onClick: () => open() }}>
          {notes.map((each) => (
            <ListRow
              key={each.id}
              title={each.description || t('siteDiary.attachment')}
              titleColor={each.description ? 'primary' : undefined}
              onClick={() => open(each)}
            >
              {each.attachment && <IonIcon icon={imageOutline} aria-label={t('Image')} />}
            </ListRow>
          ))}
        </SectionAccordion>
      )}
      <FormSheet isOpen={isOpen} onClose={() => setOpen(false)}>
        <NoteForm
          siteDiaryIdentifier={siteDiaryIdentifier}
          note={note}
          isGone={!notes.some(({ id }) => id === note?.id)}
        />
      </FormSheet>
    </>
  )
}
