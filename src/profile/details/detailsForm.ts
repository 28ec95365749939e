/*
 * Holds the shape, rules and labels of the details form and its conversions to and from the
 * server's record. `toDetails` flattens a profile into form values, and `toChange` turns wanted
 * values back into the nested record, reduced to what differs from the newest one. `isSameDetail`
 * gives the comparison of single fields that is used while saving.
 */
import { formValidators } from '#/components/classic/fields/formValidators'
import type { UploadedImage } from '#/components/classic/fields/ImageUploadField'
import type { FormRules } from '#/components/classic/fields/validateForm'
import type { Profile } from '#/data/queryapi/records'
import type { DetailsChange } from '#/data/queryapi/writes/profile'
import { changesIn, isSame } from '#/state/edits'

/**
 * Null stands for a detail the server does not have; an emptied field may hold an empty string
 * instead, which `isSameDetail` treats alike.
 */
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

/**
 * Fields without an entry, such as `postcode` or `usi`, are not checked in the form.
 */
export const detailsRules: FormRules<DetailsValues> = {
  firstName: [isRequired],
  lastName: [isRequired],
  mobile: [phoneNumber],
  email: [email, isRequired],
  emergencyContactNumber: [phoneNumber],
}

/**
 * `address` and `emergency_contact` may be missing as a whole, and each of their fields then
 * becomes null. The stored picture gets a fixed name and a `url` but no `s3Path`, which is how
 * `toChange` tells it from a new upload.
 */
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

/** The keys of their names. */
export const labels: Record<keyof DetailsValues, string> = {
  image: 'myprofile.mydetails.profileimage',
  firstName: 'myprofile.mydetails.firstname',
  lastName: 'myprofile.mydetails.lastname',
  email: 'myprofile.mydetails.email',
  dateOfBirth: 'myprofile.mydetails.dob',
  usi: 'myprofile.mydetails.usi',
  mobile: 'myprofile.mydetails.mobile',
  street: 'myprofile.mydetails.street',
  suburb: 'myprofile.mydetails.suburb',
  postcode: 'myprofile.mydetails.postcode',
  state: 'myprofile.mydetails.state',
  emergencyContactName: 'myprofile.mydetails.emergencycontactname',
  emergencyContactNumber: 'myprofile.mydetails.emergencycontactnumber',
}

/** A picture by where it is stored: the form and the server tell something else of it. */
const fileOf = (value: unknown) => {
  // `Object` turns null into an empty object and wraps a string, so neither throws here. Both lack
  // the two properties, and the value itself is returned.
  const { s3Path, url } = Object(value) as UploadedImage
  return s3Path ?? url ?? value
}
/**
 * Empty text and null both become null before they are compared, so clearing a field that was null
 * is no change. Two pictures with the same `s3Path` are the same even if their `url` differs.
 */
export const isSameDetail = (one: unknown, other: unknown): boolean =>
  isSame(fileOf(one) || null, fileOf(other) || null)

/**
 * Both sides of `toChange` pass through this, so they are compared under the server's names and
 * nesting. The picture is left out because `toChange` sets `user_pic` by itself: a path for a new
 * one, undefined for the stored one and null for none.
 */
const toSend = (typed: DetailsValues): DetailsChange => ({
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
  usi: typed.usi,
})

/** What makes the newest details those that the worker wants. */
export const toChange = (wanted: DetailsValues, newest: DetailsValues): DetailsChange => ({
  ...changesIn(toSend(wanted), toSend(newest)),
  // Only a new picture has a path; the stored one stays when nothing is said of it.
  user_pic: wanted.image ? wanted.image.s3Path : null,
})
