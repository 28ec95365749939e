import { Formik } from 'formik'
import { useState } from 'react'
import { DateField } from '#/components/classic/fields/DateField'
import { ImageUploadField } from '#/components/classic/fields/ImageUploadField'
import { TextField } from '#/components/classic/fields/TextField'
import type { Qualification } from '#/data/queryapi/records'
import { useBusy } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { forgetDraft, KeepDraft } from '#/state/formDrafts'
import { RouteStore } from '#/state/navigation/RouteStore'
import { errorText } from '#/util/errorText'
import { MessageService } from '#/util/MessageService'
import { complianceKinds } from './complianceKinds'
import type { ComplianceType } from '#/components/classic/compliance/ComplianceCardList'
import { FormPage } from '#/components/classic/FormPage'
import { ComplianceTypeField } from './ComplianceTypeField'
import { toComplianceRequest, validateCompliance, type ComplianceValues } from './complianceValues'
import { photosOf, useComplianceDraft } from './complianceDraft'

interface ComplianceFormProps {
  complianceType: ComplianceType
  title: string
  /** The kind, when a new document is sent for a record that the worker holds. */
  compliance?: Qualification
  /** What was filled in is kept under this name until it is sent or given up. */
  draftName: string
}

/** Proof of a competency or induction, for the office to look at. */
export function ComplianceForm({ complianceType, title, compliance, draftName }: ComplianceFormProps) {
  const draft = useComplianceDraft(draftName)
  const [openedAs] = useState(() => crypto.randomUUID())
  const [isSending, whileBusy] = useBusy()
  const close = () => {
    // What is on its way arrives without it, or is found here again.
    if (!isSending) void forgetDraft(draftName)
    RouteStore.popModal()
  }

  const submit = async (values: ComplianceValues) => {
    const { submitting, submitted, upload } = complianceKinds[complianceType]
    const { actionId } = RouteStore
    const banner = MessageService.addMessage({ variant: 'action', text: t(submitting) })
    try {
      await upload(toComplianceRequest(values, compliance), openedAs)
    } catch (error) {
      banner?.replace({ variant: 'error', text: errorText(error) })
      return
    }
    banner?.replace({ variant: 'success', text: t(submitted) })
    void forgetDraft(draftName)
    if (RouteStore.actionId === actionId) RouteStore.popModal()
  }

  if (!draft) return <FormPage title={title} onBack={close} />
  return (
    <Formik
      initialValues={draft}
      validate={(values) => validateCompliance(values, compliance)}
      validateOnChange={false}
      onSubmit={(values) => whileBusy(submit(values))}
    >
      {({ values, isSubmitting, submitForm }) => (
        <FormPage
          title={title}
          onBack={close}
          waiting={isSending}
          buttons={[
            {
              buttonText: t('Cancel'),
              variant: 'ghost',
              color: 'secondary',
              isDisabled: isSubmitting,
              onClick: close,
            },
            { buttonText: t('Save'), isDisabled: isSubmitting, onClick: submitForm },
          ]}
        >
          <KeepDraft name={draftName} values={values} photos={photosOf(values)} onGone={close} />
          {!compliance && <ComplianceTypeField complianceType={complianceType} />}
          <Fields type={compliance ?? values.compliance?.type} hasFront={!!values.attachment} />
        </FormPage>
      )}
    </Formik>
  )
}

function Fields({ type, hasFront }: { type?: Qualification; hasFront: boolean }) {
  const photo = (name: keyof ComplianceValues) => (
    <ImageUploadField name={name} label={`compliance.${name}`} type="competency-capture" />
  )
  return (
    <>
      {type?.issue_required && <DateField name="issueDate" label="compliance.issuedate" />}
      {type?.expiry_required && <DateField name="expiryDate" label="compliance.expirydate" />}
      {photo('attachment')}
      {hasFront && photo('secondaryAttachment')}
      <TextField name="comments" label="Comments" />
      <TextField name="email" label="Email" inputMode="email" />
    </>
  )
}
