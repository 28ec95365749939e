import { IonSpinner } from '@ionic/react'
import { Formik } from 'formik'
import { useEffect, useState } from 'react'
import { DateField } from '#/components/classic/fields/DateField'
import { TextField, type TextFieldProps } from '#/components/classic/fields/TextField'
import { validateForm } from '#/components/classic/fields/validateForm'
import { TextInput } from '#/components/classic/inputs/TextInput'
import { FailedList } from '#/components/classic/lists/FailedList'
import { getProfile } from '#/data/queryapi/reads/people'
import type { Profile } from '#/data/queryapi/records'
import { updateMyDetails } from '#/data/queryapi/writes/profile'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { MessageService } from '#/util/MessageService'
import { FormPage } from '#/components/classic/FormPage'
import { detailsRules, toChange, toDetails, type DetailsValues } from './detailsForm'
import { ProfilePictureField } from './ProfilePictureField'
import './MyDetails.css'

const label = (name: string) => `myprofile.mydetails.${name}`
const back = () => RouteStore.pop()

/** The worker's own record, for them to keep up to date. */
export function MyDetails() {
  const [profile, setProfile] = useState<Profile>()
  const [hasFailed, setFailed] = useState(false)

  const take = (found: Profile | null) => {
    if (found) setProfile(found)
    setFailed(!found)
  }
  useEffect(() => void getProfile().then(take), [])

  // What was never read must not be written over.
  if (profile) return <DetailsForm profile={profile} />
  return (
    <FormPage title={t(label('mydetails'))} onBack={back}>
      {hasFailed ? (
        <FailedList onRetry={() => void getProfile().then(take)} />
      ) : (
        <IonSpinner name="crescent" color="primary" />
      )}
    </FormPage>
  )
}

function DetailsForm({ profile }: { profile: Profile }) {
  const text = (name: keyof DetailsValues, key: string, inputMode?: TextFieldProps['inputMode']) => (
    <TextField name={name} label={label(key)} inputMode={inputMode} />
  )
  return (
    <Formik
      validateOnChange={false}
      validateOnBlur={false}
      initialValues={toDetails(profile)}
      validate={(values) => validateForm(values, detailsRules)}
      onSubmit={save}
    >
      {({ submitForm, isSubmitting }) => (
        <FormPage
          title={t(label('mydetails'))}
          onBack={back}
          buttons={[{ buttonText: t('Save'), isDisabled: isSubmitting, onClick: () => void submitForm() }]}
        >
          <ProfilePictureField name="image" type="profile-image" label={label('profileimage')} />
          <TextInput isReadOnly label={label('employeeid')} value={profile.employee_id} />
          {text('firstName', 'firstname')}
          {text('lastName', 'lastname')}
          <TextInput isReadOnly label={label('username')} value={profile.username} />
          {text('email', 'email', 'email')}
          <DateField name="dateOfBirth" label={label('dob')} yearRange={[1920, 2020]} />
          {text('usi', 'usi')}
          {text('mobile', 'mobile', 'tel')}
          <h2>{t(label('address'))}</h2>
          {text('street', 'street')}
          {text('suburb', 'suburb')}
          {text('postcode', 'postcode', 'numeric')}
          {text('state', 'state')}
          <h2>{t(label('emergencycontact'))}</h2>
          {text('emergencyContactName', 'emergencycontactname')}
          {text('emergencyContactNumber', 'emergencycontactnumber', 'tel')}
        </FormPage>
      )}
    </Formik>
  )
}

async function save(values: DetailsValues): Promise<void> {
  const banner = MessageService.addMessage({ variant: 'action', text: t(label('updating')) })
  const { success } = await updateMyDetails(toChange(values))
  if (success) banner?.replace({ variant: 'success', text: t(label('updateddetails')) })
  else banner?.dispose()
}
