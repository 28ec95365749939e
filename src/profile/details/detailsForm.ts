import { formValidators } from '#/components/classic/fields/formValidators'
import type { UploadedImage } from '#/components/classic/fields/ImageUploadField'
import type { FormRules } from '#/components/classic/fields/validateForm'
import type { Profile } from '#/data/queryapi/records'
import type { DetailsChange } from '#/data/queryapi/writes/profile'

type Text = string | null

export interface DetailsValues {
  image: UploadedImage | null
  firstName: Text
  lastName: Text
  email: Text
  dateOfBirth: Text
  usi: Text
  mobile: Text
  street: Text
  suburb: Text
  postcode: Text
  state: Text
  emergencyContactName: Text
  emergencyContactNumber: Text
}

const { isRequired, email, phoneNumber } = formValidators

export const detailsRules: FormRules<DetailsValues> = {
  firstName: [isRequired],
  lastName: [isRequired],
  mobile: [phoneNumber],
  email: [email, isRequired],
  emergencyContactNumber: [phoneNumber],
}

export const toDetails = (profile: Profile): DetailsValues => ({
  image: profile.user_pic ? { name: 'profile_image.png', url: profile.user_pic } : null,
  firstName: profile.first_name,
  lastName: profile.last_name,
  email: profile.email,
  dateOfBirth: profile.date_of_birth,
  usi: profile.usi,
  mobile: profile.contact_number,
  street: profile.address?.full_address ?? null,
  suburb: profile.address?.suburb ?? null,
  postcode: profile.address?.postcode ?? null,
  state: profile.address?.state ?? null,
  emergencyContactName: profile.emergency_contact?.name ?? null,
  emergencyContactNumber: profile.emergency_contact?.contact_number ?? null,
})

export const toChange = ({ image, ...typed }: DetailsValues): DetailsChange => ({
  first_name: typed.firstName,
  last_name: typed.lastName,
  contact_number: typed.mobile,
  date_of_birth: typed.dateOfBirth,
  email: typed.email,
  address: {
    full_address: typed.street,
    postcode: typed.postcode,
    state: typed.state,
    suburb: typed.suburb,
  },
  emergency_contact: { contact_number: typed.emergencyContactNumber, name: typed.emergencyContactName },
  // Only a new picture has a path; the stored one stays when nothing is said of it.
  user_pic: image ? image.s3Path : null,
  usi: typed.usi,
})
