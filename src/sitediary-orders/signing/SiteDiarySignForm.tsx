import { Formik, type FormikProps } from 'formik'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { SignatureField } from '#/components/classic/fields/SignatureField'
import { TextField } from '#/components/classic/fields/TextField'
import { FooterButtonBar } from '#/components/classic/FooterButtonBar'
import { useKeyboardVisible } from '#/device/useKeyboard'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { OrderTaskWarningsStore } from '../overlaps/OrderTaskWarningsStore'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { SiteDiaryTotalsBar } from '../overview/SiteDiaryTotalsBar'
import { SiteDiaryLoadingSkeleton } from '../parts/SiteDiaryLoadingSkeleton'
import { SiteDiarySectionHeader } from '../parts/SiteDiarySectionHeader'
import { OnTyped, useTyped } from '../parts/useTyped'
import { trackSiteDiaryEvent } from '../parts/trackSiteDiaryEvent'
import type { SavedQuantity } from '../records/quantities/ActualQuantityForm'
import { DayQuantity } from '../records/quantities/DayQuantity'
import { ContactEmailPicker } from './ContactEmailPicker'
import { contentOf } from './sendSiteDiary'
import { handIn } from './handIn'
import './signing.css'

interface SignValues {
  supervisorName: string
  supervisorSignature: string | null
  clientName: string
  clientSignature: string | null
  emailContacts: string[]
}

interface SiteDiarySignFormProps {
  isReadOnly?: boolean
  /** Back to the diary. */
  onCancel?: () => void
}

/** Each signs with name and hand; the client may be left out whole. */
const isComplete = ({ supervisorName, supervisorSignature, clientName, clientSignature }: SignValues) =>
  !!supervisorName && !!supervisorSignature && !!clientName === !!clientSignature

function initialValues(isReadOnly: boolean): SignValues {
  const stored = isReadOnly ? SiteDiaryStore.siteDiarySummary.signature : null
  return {
    supervisorName: stored?.supervisorName || AppStore.user?.fullName || '',
    supervisorSignature: stored?.supervisorSignature ?? null,
    clientName: stored?.clientName ?? '',
    clientSignature: stored?.clientSignature ?? null,
    emailContacts: [],
  }
}

/** The supervisor's signature, and the client's where they are there to give it. */
export const SiteDiarySignForm = (props: SiteDiarySignFormProps) =>
  FeatureFlags.appEnableQuantities.isEnabled() ? (
    <DayQuantity>
      {({ isLoading, actual }) =>
        // Nobody signs what is still to come.
        isLoading && actual === undefined ? (
          <SiteDiaryLoadingSkeleton />
        ) : (
          <UnderContent {...props} quantity={actual} />
        )
      }
    </DayQuantity>
  ) : (
    <UnderContent {...props} />
  )

/** Under another diary they sign anew. */
const UnderContent = observer(function UnderContent(
  props: SiteDiarySignFormProps & { quantity?: SavedQuantity | null },
) {
  const { quantity, ...form } = props
  const { open } = SiteDiaryStore
  const content = open ? contentOf(open.diary, quantity) : ''
  return <SignForm key={content} content={content} {...form} />
})

function SignForm(props: SiteDiarySignFormProps & { content: string }) {
  const { isReadOnly = false, onCancel, content } = props
  const approve = async ({ emailContacts, ...signature }: SignValues) => {
    SiteDiaryStore.setSummary({ signature })
    const isSure = await DialogStore.open({
      title: 'siteDiary.confirmSubmit.title',
      body: 'siteDiary.confirmSubmit.message',
      isWarning: true,
      hasCancel: true,
    })
    if (!isSure) return trackSiteDiaryEvent('Sign', 'Confirm Dialog Cancelled')
    if (SiteDiaryEditState.isSubmittingSiteDiary) return
    await whileSessionLasts((here) => handIn(emailContacts, content, here))
    // Times that clash are put right in the diary.
    if (OrderTaskWarningsStore.orderOverlappingWarningForExistingTimesheets) onCancel?.()
  }
  const { initial, keep } = useTyped<{ values: SignValues; content: string }>('signatures')
  const noInk = { supervisorSignature: null, clientSignature: null }
  const known = initial && { ...initial.values, ...(initial.content !== content && noInk) }
  return (
    <Formik initialValues={known ?? initialValues(isReadOnly)} onSubmit={approve}>
      {(form) => (
        <>
          <OnTyped<SignValues> onChange={(values) => keep({ values, content })} />
          <Fields form={form} isReadOnly={isReadOnly} onCancel={onCancel} />
        </>
      )}
    </Formik>
  )
}

interface FieldsProps extends Pick<SiteDiarySignFormProps, 'isReadOnly' | 'onCancel'> {
  form: FormikProps<SignValues>
}

const Fields = observer(function Fields({ form, isReadOnly, onCancel }: FieldsProps) {
  const { values, submitForm, setFieldValue } = form
  const [initial] = useState(values)
  const [isTyping] = useKeyboardVisible()
  const cancel = () => {
    trackSiteDiaryEvent('Sign', 'Cancel')
    onCancel?.()
  }
  return (
    <>
      <SiteDiarySectionHeader text="Signature" />
      <div className="site-diary-signature">
        <TextField
          name="supervisorName"
          label="SupervisorName"
          isDisabled={isReadOnly}
          dataTestId="supervisorSignatureName"
        />
        <SignatureField
          name="supervisorSignature"
          initialValue={initial.supervisorSignature}
          isDisabled={isReadOnly}
        />
      </div>
      <SiteDiarySectionHeader text="ClientApproval" />
      <div className="site-diary-signature">
        <TextField name="clientName" label="ClientName" isDisabled={isReadOnly} />
        <SignatureField
          name="clientSignature"
          initialValue={initial.clientSignature}
          isDisabled={isReadOnly}
        />
        {!isReadOnly && FeatureFlags.siteDiaryContactEmails.isEnabled() && (
          <ContactEmailPicker
            contacts={SiteDiaryStore.siteDiarySummary.order?.contacts ?? []}
            selected={values.emailContacts}
            onChange={(emails) => void setFieldValue('emailContacts', emails)}
          />
        )}
      </div>
      {!isReadOnly && !isTyping && (
        <div className="site-diary-sign-footer">
          <SiteDiaryTotalsBar />
          <FooterButtonBar
            buttons={[
              { buttonText: t('Cancel'), variant: 'ghost', color: 'secondary', onClick: cancel },
              {
                buttonText: t('Approve'),
                isDisabled: !isComplete(values) || SiteDiaryEditState.isSubmittingSiteDiary,
                onClick: submitForm,
              },
            ]}
          />
        </div>
      )}
    </>
  )
})
