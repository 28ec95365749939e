/*
 * Selects people and what is recorded of them: users, the own profile, contacts, competencies,
 * inductions and leave. Competencies and inductions share their shapes, and aliases put the kind
 * of either under type, so one screen can read both. Small shapes such as held and qualification
 * are spread or nested in several selections, and a change to one reaches them all. The row types
 * are derived from the selections.
 */
import { flag, fragment, number, orNull, text, type RecordOf, type RowOf } from '../fragment'
import { maybeText, named } from './parts'

/**
 * Shared by userFragment and profileFragment. The whole contact may be null, and so may each of
 * its two fields.
 */
const emergency_contact = orNull({ name: maybeText, contact_number: maybeText })

/**
 * The directive in the last key is not part of the field's name in the answer: the row has the
 * small picture under user_pic, and rowsOf finds it by the key's first word.
 */
export const userFragment = fragment('userFragment', 'User', {
  id: number,
  full_name: text,
  username: maybeText,
  first_name: maybeText,
  last_name: maybeText,
  employee_id: maybeText,
  date_of_birth: maybeText,
  email: maybeText,
  contact_number: maybeText,
  emergency_contact,
  tags: [{ ...named, color: maybeText }],
  address: orNull({ full_address: maybeText, suburb: maybeText }),
  employment_type: orNull(named),
  'user_pic @resize(width: 64, height: 64)': maybeText,
})
export interface User extends RowOf<typeof userFragment> {}

/** True for the weekdays on which somebody does not work. */
const daysOff = {
  monday: flag,
  tuesday: flag,
  wednesday: flag,
  thursday: flag,
  friday: flag,
  saturday: flag,
  sunday: flag,
}
/**
 * Made with RecordOf, as daysOff is a plain shape and not a fragment.
 */
export type Unavailability = RecordOf<typeof daysOff>

/** The signed-in user's own record. */
export const profileFragment = fragment('profileFragment', 'User', {
  id: number,
  employee_id: maybeText,
  username: maybeText,
  first_name: maybeText,
  last_name: maybeText,
  date_of_birth: maybeText,
  address: orNull({ full_address: maybeText, suburb: maybeText, state: maybeText, postcode: maybeText }),
  email: maybeText,
  contact_number: maybeText,
  emergency_contact,
  usi: maybeText,
  user_pic: maybeText,
  'thumbnail: user_pic @resize(width: 128, height: 128)': maybeText,
  unavailability: orNull(daysOff),
})
/**
 * The picture is asked for twice, whole as user_pic and small as thumbnail. The alias is needed
 * because GraphQL refuses one response name with two sets of arguments. There is no full_name, so
 * a name to show must be put together from first_name and last_name, either of which may be null.
 */
export interface Profile extends RowOf<typeof profileFragment> {}

/**
 * Everything but the id may be null, so a contact may have no name to show or sort by.
 */
export const contactFragment = fragment('contactFragment', 'Contact', {
  id: number,
  first_name: maybeText,
  last_name: maybeText,
  company: maybeText,
  job_title: maybeText,
  email: maybeText,
  office_phone: maybeText,
  mobile: maybeText,
  address_1: maybeText,
  address_2: maybeText,
  suburb: maybeText,
  state: maybeText,
})
export interface Contact extends RowOf<typeof contactFragment> {}

/** A kind of competency or induction. */
const qualification = { ...named, expiry_required: flag, issue_required: flag }

/**
 * A GraphQL fragment belongs to one type, so the same shape is declared once for competencies and
 * once for inductions.
 */
export const missingCompetencyFragment = fragment('missingCompetencyFragment', 'Competency', qualification)
export const missingInductionFragment = fragment('missingInductionFragment', 'Induction', qualification)
/**
 * Derived from the competency selection but fits rows of both, since they use the same shape.
 */
export interface Qualification extends RowOf<typeof missingCompetencyFragment> {}

/**
 * What a person's competency and induction have in common, whichever of the four selections below
 * fetches it.
 */
const held = {
  id: number,
  created_time: maybeText,
  expiry_time: maybeText,
  attachment: maybeText,
  status: maybeText,
  issue_date: maybeText,
  is_active: flag,
}

export const teamUserComptencyFragment = fragment('teamUserComptencyFragment', 'UserCompetency', {
  ...held,
  description: maybeText,
  'type: competency': orNull(qualification),
})
/**
 * Follows the team selection, the only one to ask for description. A record fetched with
 * userCompetencyFragment has none.
 */
export interface UserCompetency extends RowOf<typeof teamUserComptencyFragment> {}

/** One record, for a screen of its own. */
export const userCompetencyFragment = fragment('userCompetencyFragment', 'UserCompetency', {
  ...held,
  'type: competency': orNull(qualification),
})
/**
 * Asks for the same fields as teamUserInductionFragment under another name, so UserInduction fits
 * its rows too. A field added to one should go into both, or the type will promise what the other
 * does not bring.
 */
export const userInductionFragment = fragment('userInductionFragment', 'UserInduction', {
  ...held,
  'type: induction': orNull(qualification),
})

export const teamUserInductionFragment = fragment('teamUserInductionFragment', 'UserInduction', {
  ...held,
  'type: induction': orNull(qualification),
})
export interface UserInduction extends RowOf<typeof teamUserInductionFragment> {}

export const leaveTypeFragment = fragment('leaveTypeFragment', 'LeaveType', {
  id: number,
  type: text,
  label: text,
})
export interface LeaveType extends RowOf<typeof leaveTypeFragment> {}

/** The older kind, without an answer of the office. */
export const leaveRequestFragment = fragment('leaveRequestFragment', 'LeaveRequest', {
  id: number,
  start_datetime: text,
  end_datetime: text,
  leave_type: orNull({ id: number, type: text, label: text }),
})
/**
 * Its leave_type has the same three fields as LeaveType but may be null.
 */
export interface OlderLeaveRequest extends RowOf<typeof leaveRequestFragment> {}
