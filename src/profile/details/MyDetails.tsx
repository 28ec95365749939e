/*
 * Shows the worker's personal details as one form and saves what they edit. `MyDetails` waits for
 * a profile and hands it to `DetailsForm`, which keeps the last known server values beside the
 * values that Formik holds. On submit both go to `send`, which runs them through `saveEdit`,
 * writes the difference and then reads the record again. What comes back becomes the new base for
 * the next save and is merged with whatever was typed during the wait.
 */
import { IonSpinner } from '@ionic/react'
import { Formik, type FormikHelpers } from 'formik'
import { useState } from 'react'
import { DateField } from '#/components/classic/fields/DateField'
import { TextField, type TextFieldProps } from '#/components/classic/fields/TextField'
import { validateForm } from '#/components/classic/fields/validateForm'
import { TextInput } from '#/components/classic/inputs/TextInput'
import { FailedList } from '#/components/classic/lists/FailedList'
import type { QueryResult } from '#/data/clients/GraphQLBatchClient'
import { getProfile } from '#/data/queryapi/reads/people'
import type { Profile } from '#/data/queryapi/records'
import { updateMyDetails } from '#/data/queryapi/writes/profile'
import { tryReading } from '#/data/reading/reading'
import { saveEdit } from '#/data/writing/saveEdit'
import { tellWhyNot } from '#/data/writing/tellWhyNot'
import { t } from '#/foundation/texts/translator'
import { describeBy, layOver } from '#/state/edits'
import { RouteStore } from '#/state/navigation/RouteStore'
import { whileSessionLasts, type Here } from '#/state/session'
import { MessageService } from '#/util/MessageService'
import { FormPage } from '#/components/classic/FormPage'
import { useNewestProfile } from '../useNewestProfile'
import { detailsRules, isSameDetail, labels, toChange, toDetails, type DetailsValues } from './detailsForm'
import { ProfilePictureField } from './ProfilePictureField'
import './MyDetails.css'

const label = (name: string) => `myprofile.mydetails.${name}`
const back = () => RouteStore.pop()

/** The worker's own record, for them to keep up to date. */
export function MyDetails() {
  // A record opens the form, null shows the failed list with its retry, and undefined shows the
  // spinner, so null and undefined must not be mixed up here.
  const { profile, retry } = useNewestProfile()
  // What was never read must not be written over.
  if (profile) return <DetailsForm profile={profile} />
  return (
    <FormPage title={t(label('mydetails'))} onBack={back}>
      {profile === null ? <FailedList onRetry={retry} /> : <IonSpinner name="crescent" color="primary" />}
    </FormPage>
  )
}

function DetailsForm({ profile }: { profile: Profile }) {
  /** The server has these. */
  const [saved, setSaved] = useState(() => toDetails(profile))
  // One name serves as both the Formik field and the key into `labels`, so a text field added here
  // needs an entry in `DetailsValues` and in `labels`.
  const text = (name: keyof DetailsValues, inputMode?: TextFieldProps['inputMode']) => (
    <TextField name={name} label={labels[name]} inputMode={inputMode} />
  )
  // `own` is the form as it stood at submit. When `send` gives nothing, both `saved` and the
  // fields are left alone, so the edits stay on screen and can be submitted again.
  const save = async (own: DetailsValues, { setValues }: FormikHelpers<DetailsValues>) => {
    const newest = await whileSessionLasts((here) => send(saved, own, here))
    if (!newest) return
    // The next save is compared with these values. If the old ones stayed, a second save would
    // start from a record that the first save had already replaced.
    setSaved(newest)
    // With what was typed meanwhile.
    await setValues((typed) => layOver({ before: own, own: typed, newest }).fields)
  }
  // Formik does not reset its fields when `initialValues` changes later, because
  // `enableReinitialize` is not set. That is why `save` has to call `setValues` itself. With both
  // validation switches off, the rules run at submit and not while typing.
  return (
    <Formik
      validateOnChange={false}
      validateOnBlur={false}
      initialValues={saved}
      validate={(values) => validateForm(values, detailsRules)}
      onSubmit={save}
    >
      {({ submitForm, isSubmitting }) => (
        <FormPage
          title={t(label('mydetails'))}
          onBack={back}
          buttons={[{ buttonText: t('Save'), isDisabled: isSubmitting, onClick: () => void submitForm() }]}
        >
          <ProfilePictureField name="image" type="profile-image" label={labels.image} />
          <TextInput isReadOnly label={label('employeeid')} value={profile.employee_id} />
          {text('firstName')}
          {text('lastName')}
          <TextInput isReadOnly label={label('username')} value={profile.username} />
          {text('email', 'email')}
          <DateField name="dateOfBirth" label={labels.dateOfBirth} yearRange={[1920, 2020]} />
          {text('usi')}
          {text('mobile', 'tel')}
          <h2>{t(label('address'))}</h2>
          {text('street')}
          {text('suburb')}
          {text('postcode', 'numeric')}
          {text('state')}
          <h2>{t(label('emergencycontact'))}</h2>
          {text('emergencyContactName')}
          {text('emergencyContactNumber', 'tel')}
        </FormPage>
      )}
    </Formik>
  )
}

/**
 * A missing profile is passed on as it is, not turned into empty details, so `send` can tell
 * "nothing read" from "read and blank".
 */
const readDetails = async () => {
  const profile = await getProfile.anew()
  return profile && toDetails(profile)
}

/** Sends what the worker has changed. Gives what the server has then, or nothing when it was not taken. */
async function send(
  saved: DetailsValues,
  own: DetailsValues,
  here: Here,
): Promise<DetailsValues | undefined> {
  // Starts as what was typed and is replaced by the fields that `saveEdit` settles on once its
  // `send` step runs. It is the fallback result if the record cannot be read again.
  let wanted = own
  const answer = await here(
    saveEdit<DetailsValues, DetailsValues, QueryResult<unknown>>({
      found: saved,
      own,
      // The record is already read in the shape of the form, so there is nothing to convert.
      toFields: (details) => details,
      isSame: isSameDetail,
      describe: () => describeBy(labels),
      read: readDetails,
      // `fields` are the values to store and `newest` is what they are measured against, so
      // `toChange` works from `newest` and not from the `saved` values the form began with.
      async send(fields, newest) {
        wanted = fields
        // It covers the page, and would cover a question as well.
        const banner = MessageService.addMessage({ variant: 'action', text: t(label('updating')) })
        const result = await here(updateMyDetails(toChange(fields, newest)))
        // The banner is swapped for a success message or taken away, so a refused write does not
        // leave "updating" on the screen.
        if (result.success) banner?.replace({ variant: 'success', text: t(label('updateddetails')) })
        else banner?.dispose()
        return result
      },
    }),
  )
  // A refused save ends here, before the second read, and the undefined tells `DetailsForm` to
  // change nothing.
  if (!tellWhyNot(answer).success) return undefined
  // A new picture has another address there, and an emptied text may be none.
  const now = await here(tryReading(readDetails()))
  // The write has been taken by now, so a failed or empty read must not look like a failed save.
  // The values that were sent stand in for the server's.
  return now.success && now.data ? now.data : wanted
}
