import { Formik } from 'formik'
import { ImageUploadField } from '#/components/classic/fields/ImageUploadField'
import { TextField } from '#/components/classic/fields/TextField'
import { FormPage } from '#/components/classic/FormPage'
import { MissingRecord } from '#/components/classic/MissingRecord'
import { t } from '#/foundation/texts/translator'
import { describeBy } from '#/state/edits'
import { RouteStore } from '#/state/navigation/RouteStore'
import { localItemId, type DiaryNote } from '../models/diaryRecords'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { inDiary, type OfDiary } from '../parts/inDiary'
import { trackSiteDiaryEvent } from '../parts/trackSiteDiaryEvent'
import { OnTyped, useTyped } from '../parts/useTyped'

type NoteValues = Omit<DiaryNote, 'id'>
const labels = { description: 'siteDiary.note', attachment: 'siteDiary.noteAttachment' }

function findNote(id: string | undefined): NoteValues | undefined {
  if (!id) return { description: '', attachment: null }
  const note = SiteDiaryStore.selectedOrderStore?.notes.find((one) => one.id === id)
  return note && { description: note.description ?? '', attachment: note.attachment }
}

function writeNote(id: string | undefined, note: NoteValues): void {
  const order = SiteDiaryStore.selectedOrderStore
  if (id) return order?.updateNote({ ...note, id })
  order?.addNote({ ...note, id: localItemId() })
  trackSiteDiaryEvent('Notes', 'Add')
}

/** Words, a picture, or both. The route of a new note names none. */
export const SiteDiaryNoteForm = inDiary(function NoteForm({ match }: OfDiary<{ noteId?: string }>) {
  const { noteId: id } = match.params
  const title = id ? 'siteDiary.editNote' : 'siteDiary.addNote'
  const { initial, keep, save } = useTyped(`note ${id ?? ''}`, {
    find: () => findNote(id),
    describe: describeBy(labels),
  })
  const close = RouteStore.popModal
  if (!initial) return <MissingRecord title={title} icon="warning" reason={t('siteDiary.entryNotFound')} />
  return (
    <Formik initialValues={initial} onSubmit={(note) => save(note, (values) => writeNote(id, values))}>
      {({ values, isSubmitting, submitForm }) => (
        <FormPage
          title={t(title)}
          onClose={close}
          buttons={[
            { buttonText: t('Close'), variant: 'ghost', color: 'secondary', onClick: close },
            {
              buttonText: t('Save'),
              isDisabled: isSubmitting || !(values.description || values.attachment),
              onClick: () => void submitForm(),
            },
          ]}
        >
          <OnTyped onChange={keep} />
          <TextField name="description" label={labels.description} rows={3} />
          <ImageUploadField name="attachment" label={labels.attachment} type="note-image" />
        </FormPage>
      )}
    </Formik>
  )
})
