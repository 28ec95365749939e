/*
 * Shows a user as response fields, with the weekdays on which they can't work. The views of
 * orders, projects and timesheets reach a user through `userOf`, which takes an id that may be
 * absent and gives null when no user is found.
 */
import { fullName, type TenantUser } from '../../people'
import type { Asked } from '../asked'
import type { Fields } from '../execute'

export const WEEKDAYS = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday']

export function showUser(asked: Asked, user: TenantUser): Fields {
  const { userId, firstName, lastName, personal } = user
  return {
    id: userId,
    full_name: fullName(user),
    name: fullName(user),
    first_name: firstName,
    last_name: lastName,
    username: user.username,
    email: user.email,
    contact_number: user.phone,
    type: { id: 2, label: 'Worker' },
    user_pic: () => asked.file(user.picture),
    tags: [],
    employment_type: { id: 1, name: 'Full time' },
    employee_id: personal.employeeId,
    date_of_birth: personal.dateOfBirth,
    usi: personal.usi,
    address: {
      full_address: personal.street,
      geolocation: null,
      suburb: personal.suburb,
      state: personal.state,
      postcode: personal.postcode,
    },
    emergency_contact: { name: personal.emergencyName, contact_number: personal.emergencyPhone },
    // Days off are numbers from 1 for monday, matching the order of `WEEKDAYS`: [6, 7] makes only
    // saturday and sunday true. Someone without an availability entry gets false for all seven.
    unavailability: () => {
      const daysOff = asked.work.availability.find((entry) => entry.userId === userId)?.daysOff ?? []
      return Object.fromEntries(WEEKDAYS.map((day, i) => [day, daysOff.includes(i + 1)]))
    },
  }
}

export const userOf = (asked: Asked, id: number | null | undefined): Fields | null => {
  const user = asked.work.user(id ?? null)
  return user ? asked.show.user(user) : null
}
