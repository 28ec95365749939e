import { Formik } from 'formik'
import { ImageUploadField } from '#/components/classic/fields/ImageUploadField'
import { TextField } from '#/components/classic/fields/TextField'
import { FormPage } from '#/components/classic/FormPage'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { DiaryNote } from '../models/diaryRecords'
import { OnTyped, useTyped } from '../parts/useTyped'

type NoteValues = Omit<DiaryNote, 'id'>

interface SiteDiaryNoteFormProps {
  /** Already translated. */
  title: string
  /** Absent for a new one. */
  id?: string
  note: NoteValues
  onSave: (note: NoteValues) => void
}

/** Words, a picture, or both. */
export function SiteDiaryNoteForm({ title, id = '', note, onSave }: SiteDiaryNoteFormProps) {
  const [typed, keep] = useTyped<NoteValues>(`note ${id}`)
  const close = RouteStore.popModal
  const save = (values: NoteValues) => {
    onSave(values)
    close()
  }
  return (
    <Formik initialValues={typed ?? note} onSubmit={save}>
      {({ values, isSubmitting, submitForm }) => (
        <FormPage
          title={title}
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
          <TextField name="description" label="siteDiary.note" rows={3} />
          <ImageUploadField name="attachment" label="siteDiary.noteAttachment" type="note-image" />
        </FormPage>
      )}
    </Formik>
  )
}
