/*
 * Shows the form for adding, changing or deleting one note of a diary and turns its values into a
 * save. A newly picked picture is uploaded first; then only the fields that differ from the stored
 * note are sent, along with a function that works out the new list of notes from the old one.
 * Deleting uses the same saveSiteDiary and closes the sheet once it has succeeded.
 */
import { CountedTextArea } from '#/components/kit/CountedTextArea'
import { DeleteFooter } from '#/components/kit/DeleteFooter'
import { useFormSheet } from '#/components/kit/FormSheet'
import { ImageInput } from '#/components/kit/ImageInput'
import { RemovableImage } from '#/components/kit/RemovableImage'
import type { SiteDiarySectionsFragment } from '#/data/dashboard/documents'
import { useUploadImages } from '#/data/pictureUploads'
import { t } from '#/foundation/texts/translator'
import type { ImageRecord } from '#/state/media'
import { SectionForm } from '../parts/SectionForm'
import type { SiteDiaryIdentifier } from '../siteDiaryIdentifier'
import { useSaveSiteDiary } from '../useSaveSiteDiary'

export type SiteDiaryNote = NonNullable<SiteDiarySectionsFragment['notes']>[number]

interface NoteFormProps {
  siteDiaryIdentifier: SiteDiaryIdentifier
  /** Absent for a new one. */
  note?: SiteDiaryNote
  /** Another supervisor has deleted it meanwhile: it is written anew. */
  isGone: boolean
}

interface NoteValues {
  description: string
  /** An address is the picture that the note has already. */
  image: ImageRecord | string | null
}

export function NoteForm({ siteDiaryIdentifier, note, isGone }: NoteFormProps) {
  const { done } = useFormSheet()
  const { uploadImages } = useUploadImages()
  const { saveSiteDiary, isLoading } = useSaveSiteDiary(siteDiaryIdentifier)
  const before: NoteValues = { description: note?.description ?? '', image: note?.attachment ?? null }
  const texts = {
    successText: t('siteDiary.notes.save.success'),
    errorText: t('siteDiary.notes.save.error'),
  }

  const save = async ({ description, image }: NoteValues): Promise<boolean> => {
    const isChange = note && !isGone
    // What the server is taken to hold already. For a new note, or one that is gone, that is
    // nothing, so a reopened 'Gate 1' is sent in full even if nobody has touched it.
    const stored: NoteValues = isChange ? before : { description: '', image: null }
    // An untouched picture is still the same address and is not uploaded again. For a note that is
    // gone the address differs from null, so it goes through uploadImages too.
    const hasOtherImage = image !== stored.image
    const upload =
      image && hasOtherImage
        ? await uploadImages([image], 'siteDiaryNoteAttachment', t('siteDiary.uploadImage.error'))
        : { success: true, imageUrls: [] }
    // Ends the save before anything of the note is sent.
    if (!upload.success) return false
    // An unchanged field is left out altogether. A removed picture is sent as null: nothing was
    // uploaded, so imageUrls is empty and its first entry undefined.
    const changes = {
      ...(description !== stored.description && { description }),
      ...(hasOtherImage && { attachment: upload.imageUrls[0] ?? null }),
    }
    // A picture picked just now is shown from its local copy, while the uploaded one goes into the
    // input.
    const attachment = typeof image === 'string' ? image : (image?.localUrl ?? null)
    const shown = { description: description || null, attachment }
    return saveSiteDiary({
      ...texts,
      begunWith: isChange ? note : null,
      input: isChange ? { updateNotes: [{ id: note.id, ...changes }] } : { addNotes: [changes] },
      // A changed note keeps its place in the list. An added one goes to the end under the id from
      // newNoteIds; without such an id the list stays as it was.
      show: ({ notes }, { newNoteIds }) => ({
        notes: isChange
          ? (notes ?? []).map((each) => (each.id === note.id ? { ...each, ...shown } : each))
          : [
              ...(notes ?? []),
              ...(newNoteIds ?? []).map((id) => ({ __typename: 'SiteDiaryNote' as const, id, ...shown })),
            ],
      }),
    })
  }

  const remove = async ({ id }: SiteDiaryNote) => {
    const isRemoved = await saveSiteDiary({
      ...texts,
      errorText: t('siteDiary.notes.delete.error'),
      input: { removeNotes: [id] },
      show: ({ notes }) => ({ notes: notes?.filter((each) => each.id !== id) }),
    })
    // After a failure the sheet stays open with the note still in it.
    if (isRemoved) done()
  }

  return (
    <SectionForm
      title={t(note ? 'siteDiary.editNote' : 'siteDiary.addNote')}
      initialValues={before}
      isValid={({ description, image }) => !!(description || image)}
      onSave={save}
      footer={
        note && (
          <DeleteFooter
            text={t('siteDiary.notes.delete')}
            question={t('dialog.siteDiary.deleteNote')}
            disabled={isLoading}
            onDelete={() => void remove(note)}
          />
        )
      }
    >
      {({ values: { image }, setFieldValue }) => (
        <>
          <CountedTextArea name="description" label={t('siteDiary.note')} />
          {image ? (
            <RemovableImage
              src={typeof image === 'string' ? image : image.localUrl}
              onDelete={() => void setFieldValue('image', null)}
            />
          ) : (
            <ImageInput
              buttonText={t('siteDiary.uploadImage')}
              onChange={(picked) => void setFieldValue('image', picked)}
            />
          )}
        </>
      )}
    </SectionForm>
  )
}
