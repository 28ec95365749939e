/*
 * Shows the form for adding, changing or deleting one note of a diary, and allows for a note that
 * others have changed or deleted since it was opened. Saving uploads a newly picked picture first.
 * A new note is then sent as a plain addition; for an existing one saveSiteDiary gets the fields
 * as opened, the user's own, and functions that find the note in the newest diary, turn the
 * differences into an update, or write the note anew. Deleting goes through removeRecord.
 */
import { useState } from 'react'
import { CountedTextArea } from '#/components/kit/CountedTextArea'
import { DeleteFooter } from '#/components/kit/DeleteFooter'
import { useFormSheet } from '#/components/kit/FormSheet'
import { ImageInput } from '#/components/kit/ImageInput'
import { RemovableImage } from '#/components/kit/RemovableImage'
import type { SiteDiarySectionsFragment } from '#/data/dashboard/documents'
import { useUploadImages } from '#/data/files/pictureUploads'
import { t } from '#/foundation/texts/translator'
import { describeBy } from '#/state/edits'
import type { PickedImage } from '#/state/media'
import { findAgain } from '../findAgain'
import { SectionForm } from '../parts/SectionForm'
import { shownSiteDiary } from '../readSiteDiary'
import type { Change } from '../sectionChange'
import type { SiteDiaryIdentifier } from '../siteDiaryIdentifier'
import { useSaveSiteDiary } from '../useSaveSiteDiary'

export type SiteDiaryNote = NonNullable<SiteDiarySectionsFragment['notes']>[number]

interface NoteSheetProps {
  siteDiaryIdentifier: SiteDiaryIdentifier
  /** Absent for a new one. */
  note?: SiteDiaryNote
}

interface NoteValues {
  description: string
  /** An address is the picture that the note has already. */
  image: PickedImage | string | null
}

/**
 * Brings a note to the fields that the form can change. A null description becomes '', the same as
 * an empty text field, so that the two don't count as different.
 */
const toFields = ({ description, attachment }: SiteDiaryNote) => ({
  description: description ?? '',
  attachment,
})

export function NoteSheet({ siteDiaryIdentifier, note }: NoteSheetProps) {
  const { done } = useFormSheet()
  const { uploadImages } = useUploadImages()
  const { saveSiteDiary, removeRecord, isLoading } = useSaveSiteDiary(siteDiaryIdentifier)
  // Read once, when the sheet opens, and kept through later renders: findAgain needs the notes as
  // they were then, not as a refresh has left them.
  const [known] = useState(() => shownSiteDiary(siteDiaryIdentifier)?.supervisorSiteDiary?.notes ?? [])
  const texts = {
    successText: t('siteDiary.notes.save.success'),
    errorText: t('siteDiary.notes.save.error'),
  }
  /** Gives the path of a picture that is stored by now; nothing when that failed. */
  const store = async (image: PickedImage | string) => {
    const { success, imageUrls } = await uploadImages(
      [image],
      'siteDiaryNoteAttachment',
      t('siteDiary.uploadImage.error'),
    )
    // One picture goes in, so one path is taken out. Failure is undefined because null already
    // stands for a note without a picture.
    return success ? imageUrls[0]! : undefined
  }

  const save = async ({ description, image }: NoteValues): Promise<boolean> => {
    // Only a picture picked just now is uploaded; an address that the note has already, or null,
    // passes through as it is.
    const attachment = image && typeof image !== 'string' ? await store(image) : image
    if (attachment === undefined) return false
    const shownImage = typeof image === 'string' ? image : (image?.localUrl ?? null)
    // Serves a new note as well as one that has to be written anew. Empty parts are left out of
    // the input, so a note with only a picture sends just its attachment.
    const toAddition = (stored: string | null): Change => ({
      input: { addNotes: [{ ...(description && { description }), ...(stored && { attachment: stored }) }] },
      show: ({ notes }, { newNoteIds }) => ({
        notes: [
          ...(notes ?? []),
          ...(newNoteIds ?? []).map((id) => ({
            __typename: 'SiteDiaryNote' as const,
            id,
            description: description || null,
            attachment: shownImage,
          })),
        ],
      }),
    })
    if (!note) return saveSiteDiary(toAddition(attachment), texts)
    return saveSiteDiary(
      {
        before: toFields(note),
        own: { description, attachment },
        // Cuts the newest version down to the same fields as before and own, so that all three
        // have one shape.
        find({ notes }) {
          const newest = findAgain(notes, note, known)
          return newest && toFields(newest)
        },
        describe: describeBy({ description: 'siteDiary.note', attachment: 'Image' }),
        toChange(changes, _fields, diary) {
          // The id is that of the record found in this diary, not simply the one of the opened
          // note. The ! relies on toChange being called only with a diary in which the note can be
          // found.
          const { id } = findAgain(diary.notes, note, known)!
          return {
            input: { updateNotes: [{ id, ...changes }] },
            // Only the changed fields are laid over the note, so what others did to the rest
            // stays. A new picture is shown from its local copy instead of its stored path; a
            // removed one stays null.
            show: ({ notes }) => ({
              notes: (notes ?? []).map((one) =>
                one.id === id
                  ? { ...one, ...changes, ...(changes.attachment && { attachment: shownImage }) }
                  : one,
              ),
            }),
          }
        },
        async writeAnew() {
          // The addition needs a picture stored for itself, so an address that the old note had
          // goes through store here. One picked just now was uploaded at the start of the save,
          // and its path is used again.
          const stored = typeof image === 'string' ? await store(image) : attachment
          // Null tells that the picture could not be stored and there is nothing to write.
          return stored === undefined ? null : toAddition(stored)
        },
      },
      texts,
    )
  }

  const remove = async (shown: SiteDiaryNote) => {
    const errorText = t('siteDiary.notes.delete.error')
    const { success, isChanged } = await removeRecord('notes', shown, { ...texts, errorText })
    // The sheet also closes when isChanged is set, even without success; after any other failure
    // it stays open.
    if (success || isChanged) done()
  }

  return (
    <SectionForm<NoteValues>
      title={t(note ? 'siteDiary.editNote' : 'siteDiary.addNote')}
      initialValues={{ description: note?.description ?? '', image: note?.attachment ?? null }}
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
