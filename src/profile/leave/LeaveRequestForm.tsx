/*
 * Lets the worker fill in and submit a new leave request inside a form sheet. `LeaveRequestForm`
 * sets up Formik and the header, `Fields` draws the inputs and uploads the photo, and
 * `KeepLeaveDraft` passes the current values on to be kept as a draft. A photo is stored as soon
 * as it is picked, and the form then holds just its path. Submitting goes through `validate` and
 * `send`, and the sheet closes only when the request was accepted.
 */
import { IonButton, IonContent, IonList } from '@ionic/react'
import { Formik } from 'formik'
import { DateTime } from 'luxon'
import { useMemo, useState } from 'react'
import { formValidators } from '#/components/classic/fields/formValidators'
import { validateForm } from '#/components/classic/fields/validateForm'
import { CountedTextArea } from '#/components/kit/CountedTextArea'
import { UnsavedChanges, useFormSheet } from '#/components/kit/FormSheet'
import { ItemSelectField } from '#/components/kit/ItemSelectField'
import { LabelledDateField } from '#/components/kit/LabelledDateField'
import { openErrorDialog } from '#/components/kit/openErrorDialog'
import { Sheet, SheetHeader } from '#/components/kit/Sheet'
import { useBoundField } from '#/components/kit/useBoundField'
import type { LeaveRequestTypeFragment } from '#/data/dashboard/documents'
import { uploadLeaveRequestAttachment } from '#/data/files/pictureUploads'
import { useOneAtATime, useToast } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { PickedImage } from '#/state/media'
import { KeepDraft } from '#/state/formDrafts'
import { addLeave } from './addLeave'
import { FieldError } from './FieldError'
import { LeaveAttachmentBlock } from './LeaveAttachmentBlock'
import { LeaveTypePicker } from './LeaveTypePicker'
import { LEAVE_DRAFT, type LeaveDraft } from './useNewLeave'

export interface LeaveRequestValues {
  /** Names the request until the server has it. */
  draft: string
  /**
   * Required, unlike the dates, so a form has to be opened with a type already chosen.
   */
  leaveType: LeaveRequestTypeFragment
  startDate?: string
  endDate?: string
  description?: string
  /** Where the photo is stored. */
  attachmentPath?: string
}

const LONGEST_DESCRIPTION = 500
const text = (name: string) => t(`myprofiles.leaveRequests.add.${name}`)

/**
 * The rule is built per call because the end date is judged against the start date in the same
 * values.
 */
const validate = (values: LeaveRequestValues) => {
  const { isRequired } = formValidators
  // The dates are compared as text, which works for ISO dates. A start of 2025-03-10 with an end
  // of 2025-03-09 is refused, while the same day for both passes as a single day of leave. A
  // missing date is left to `isRequired`.
  const notBeforeStart = () =>
    values.startDate && values.endDate && values.endDate < values.startDate
      ? t('formValidation.notBeforeDate', text('startDate.label'))
      : null
  return validateForm(values, { startDate: [isRequired], endDate: [isRequired, notBeforeStart] })
}

async function send(values: LeaveRequestValues): Promise<boolean> {
  const { draft, leaveType, startDate, endDate, description, attachmentPath } = values
  // Tracked before the request goes out, so refused attempts are counted as well. It carries
  // whether there is a description or photo, not what they hold.
  LegacyAnalytics.track('Leave Requests', 'Create Leave Request', 'Submit Create', {
    hasDescription: !!description,
    hasAttachment: !!attachmentPath,
  })
  const leaveTypeId = leaveType.id
  // The dates are asserted because Formik does not call the submit handler while `validate`
  // reports an error, and both are required there.
  const leave = { leaveTypeId, startDate: startDate!, endDate: endDate!, description, attachmentPath }
  return addLeave(leave, draft)
}

interface LeaveRequestFormProps {
  initialValues: LeaveRequestValues
  /** The worker has filled these in themselves. */
  isBegun: boolean
}

/** The inside of a `FormSheet`. */
export function LeaveRequestForm({ initialValues, isBegun }: LeaveRequestFormProps) {
  const { cancel, done } = useFormSheet()
  const toast = useToast()
  // Held here and not in `Fields`, because the submit button, the warning about unsaved changes
  // and the draft all depend on it.
  const [isUploading, setUploading] = useState(false)

  const oneAtATime = useOneAtATime()
  const submit = (values: LeaveRequestValues) =>
    oneAtATime(async () => {
      // Returning here skips `done`, so after a failure the sheet stays open with everything that
      // was filled in.
      if (!(await send(values))) return openErrorDialog(text('error'))
      toast.success(text('success'))
      done()
    })
  // `validateOnMount` matters for a draft that was begun earlier: without it there would be no
  // errors at first, and a draft lacking its end date could enable the submit button. The button
  // also waits for an upload, as the request would otherwise go without the photo's path.
  return (
    <Formik initialValues={initialValues} validate={validate} validateOnMount onSubmit={submit}>
      {({ values, dirty, isValid, isSubmitting, submitForm }) => (
        <>
          <SheetHeader
            title={text('title')}
            backText={t('Cancel')}
            onBack={cancel}
            actions={
              <IonButton
                color="primary"
                disabled={!(dirty || isBegun) || !isValid || isSubmitting || isUploading}
                onClick={() => void submitForm()}
              >
                {t('Submit')}
              </IonButton>
            }
          />
          <IonContent className="ion-padding">
            <Fields isUploading={isUploading} setUploading={setUploading} />
          </IonContent>
          <UnsavedChanges exist={dirty || isBegun || isUploading} />
          <KeepLeaveDraft values={values} isUploading={isUploading} />
        </>
      )}
    </Formik>
  )
}

function KeepLeaveDraft({ values, isUploading }: { values: LeaveRequestValues; isUploading: boolean }) {
  const { done } = useFormSheet()
  // `isUploading` is not a form value, so it is added here. The memo gives `KeepDraft` the same
  // object until the values or the upload state really change.
  const draft = useMemo<LeaveDraft>(() => ({ ...values, isUploading }), [values, isUploading])
  // `photos` is one string that differs whenever the photo's state does: "undefined true" while a
  // first photo uploads, then the stored path followed by "false". When the draft is gone, `done`
  // ends the sheet.
  return (
    <KeepDraft
      name={LEAVE_DRAFT}
      values={draft}
      photos={`${values.attachmentPath} ${isUploading}`}
      onGone={done}
    />
  )
}

interface FieldsProps {
  isUploading: boolean
  setUploading: (isUploading: boolean) => void
}

function Fields({ isUploading, setUploading }: FieldsProps) {
  const toast = useToast()
  // These read and write the surrounding form's fields, so the choice and the path reach `values`,
  // the draft and the submit without further passing on.
  const [leaveType, setLeaveType] = useBoundField<LeaveRequestTypeFragment>('leaveType')
  const [attachmentPath, setAttachmentPath] = useBoundField<string>('attachmentPath')
  const [isChoosing, setChoosing] = useState(false)

  // The path is set only after the upload succeeds, so a failure leaves an earlier attachment in
  // place.
  const upload = async (image: PickedImage) => {
    setUploading(true)
    try {
      setAttachmentPath(await uploadLeaveRequestAttachment(image))
    } catch (error) {
      console.error('[gt]: Unable to store the photo of a leave request:', error)
      toast.error(t('myprofiles.detailedLeaveRequest.attachment.error'))
    } finally {
      // Runs after a failure too; otherwise the flag would stay set and the submit button would
      // remain disabled.
      setUploading(false)
    }
  }
  // The range is a year either side of the moment of rendering: on 2025-03-10 it runs from
  // 2024-03-10 to 2026-03-10. `name` also picks the texts, so the field names must match the
  // translation keys.
  const date = (name: 'startDate' | 'endDate') => (
    <>
      <LabelledDateField
        name={name}
        label={text(`${name}.label`)}
        placeholder={text(`${name}.placeholder`)}
        min={DateTime.now().minus({ years: 1 }).toISODate()}
        max={DateTime.now().plus({ years: 1 }).toISODate()}
      />
      <FieldError name={name} />
    </>
  )
  // Removing the attachment clears its path in the form, which brings back the button to add one.
  // The `Sheet` for the types lies within the form, so the picker opens over it and the other
  // inputs keep their values.
  return (
    <div className="leave-form">
      <h2 className="subtitle-3">{t('Date')}</h2>
      <IonList className="card-list" lines="inset">
        {date('startDate')}
        {date('endDate')}
      </IonList>
      <h2 className="subtitle-3">{t('Type')}</h2>
      <ItemSelectField
        singleItem
        label={t('Name')}
        value={leaveType?.label}
        onClick={() => setChoosing(true)}
      />
      <CountedTextArea name="description" label={t('Description')} maxlength={LONGEST_DESCRIPTION} />
      <LeaveAttachmentBlock
        signedUrl={attachmentPath}
        loading={isUploading}
        onSubmit={(image) => void upload(image)}
        onRemove={() => setAttachmentPath(undefined)}
      />
      <Sheet isOpen={isChoosing} onClose={() => setChoosing(false)}>
        <LeaveTypePicker
          selectedLeaveType={leaveType}
          onCancel={() => setChoosing(false)}
          onSelectLeaveType={(chosen) => {
            // The whole type is stored, not just its id, because the field shows its label while
            // `send` takes the id.
            setLeaveType(chosen)
            setChoosing(false)
          }}
        />
      </Sheet>
    </div>
  )
}
