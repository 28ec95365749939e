import { Formik } from 'formik'
import { useState } from 'react'
import { ImageUploadField, type UploadedImage } from '#/components/classic/fields/ImageUploadField'
import { TextField } from '#/components/classic/fields/TextField'
import type { FooterButton } from '#/components/classic/FooterButtonBar'
import { FormPage } from '#/components/classic/FormPage'
import type { JournalEntry } from '#/data/queryapi/records'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { addOrderJournal } from '#/data/queryapi/writes/orderJournals'
import { useBusy, useIsHere } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { fileNameFromUrl } from '#/state/media'
import { AttachmentFileView } from './AttachmentFileView'
import { JournalSubmittedCaption } from './JournalSubmittedCaption'

interface JournalEntryFormProps {
  /** To be read; without one a new entry is written. */
  journal?: JournalEntry | null
  /** The order's database id. */
  identifier: EntityId
  onJournalSubmit: (entry: JournalEntry) => void
  /** Also after an entry was submitted. */
  onClose: () => void
}

interface JournalValues {
  comment: string
  attachment: UploadedImage | null
}

/** One message of an order, over the whole page or sheet. */
export function JournalEntryForm({ journal, identifier, onJournalSubmit, onClose }: JournalEntryFormProps) {
  const isHere = useIsHere()
  const [isSending, whileBusy] = useBusy()
  const [draft] = useState(() => crypto.randomUUID())
  const submit = async ({ comment, attachment }: JournalValues) => {
    const entry = { comment, attachment: attachment?.s3Path ?? null, identifier }
    const answer = await addOrderJournal({ ...entry, show_in_groundtally_app: true }, draft)
    if (!answer.success) return
    onJournalSubmit(answer.entry)
    // By now the worker may have closed it, and begun another entry.
    if (isHere()) onClose()
  }
  const close: FooterButton = {
    buttonText: t('Close'),
    variant: 'ghost',
    color: 'secondary',
    onClick: onClose,
  }
  return (
    <Formik<JournalValues>
      initialValues={{ comment: journal?.comment ?? '', attachment: null }}
      onSubmit={(values) => whileBusy(submit(values))}
    >
      {({ values, isSubmitting, submitForm }) => (
        <FormPage
          title={t(`allocations.detail.journals.${journal ? 'viewJournal' : 'addJournal'}`)}
          onClose={onClose}
          waiting={isSending}
          buttons={
            journal
              ? [close]
              : [
                  close,
                  {
                    buttonText: t('Add'),
                    isDisabled: !values.comment.trim() || isSubmitting,
                    onClick: submitForm,
                  },
                ]
          }
        >
          <TextField
            name="comment"
            label="allocations.detail.journals.comment"
            rows={3}
            autoExpand
            isReadOnly={!!journal}
          />
          {!journal && (
            <ImageUploadField
              name="attachment"
              label="allocations.detail.journals.imageAttachment"
              type="journal-image"
            />
          )}
          {journal?.attachment && (
            <AttachmentFileView
              file={{ name: fileNameFromUrl(journal.attachment), url: journal.attachment }}
            />
          )}
          {journal && <JournalSubmittedCaption date={journal.dateAdded} name={journal.actionedBy} />}
        </FormPage>
      )}
    </Formik>
  )
}
