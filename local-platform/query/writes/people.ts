/*
 * Lets users change their own record: personal details, days off and password, and hand in proof
 * of a qualification. The details, days off and proofs arrive in the shapes of the older screens
 * and are mapped to stored fields. `updateUser` and `updateUnavailability` pass through `needSelf`
 * first, while `changePassword` takes no id and finds the account through the signed-in user.
 */
import { Refusal } from '../../http'
import type { Qualification } from '../../world'
import { dayOf } from '../../world/times'
import type { Asked } from '../asked'
import type { Arguments } from '../execute'
import { WEEKDAYS } from '../views/people'
import { showQualification } from '../views/things'

/**
 * Address and emergency contact are nested here but are stored flat in `user.personal`.
 */
interface UserUpdate {
  id?: number | string
  first_name?: string
  last_name?: string
  email?: string
  contact_number?: string
  date_of_birth?: string | null
  usi?: string | null
  user_pic?: unknown
  address?: Partial<Record<'full_address' | 'suburb' | 'state' | 'postcode', string>>
  emergency_contact?: { name?: string; contact_number?: string }
}

/** What isn't sent stays as it is; null empties it. */
export function updateUser(asked: Asked, input: UserUpdate) {
  const { user } = asked
  needSelf(asked, input.id)
  // Changes the target in place and drops undefined values first, because `Object.assign` would
  // copy them over what is there. With a first name undefined and a `usi` of null, the name stays
  // and the `usi` is emptied.
  const set = <T extends object>(target: T, changes: Partial<T>) =>
    Object.assign(
      target,
      Object.fromEntries(Object.entries(changes).filter(([, value]) => value !== undefined)),
    )
  // The picture is looked up only if one was sent; otherwise it stays undefined and `set` leaves
  // it out.
  set(user, {
    firstName: input.first_name,
    lastName: input.last_name,
    email: input.email,
    phone: input.contact_number,
    picture: input.user_pic === undefined ? undefined : asked.storedFile(input.user_pic),
  })
  set(user.personal, {
    dateOfBirth: input.date_of_birth,
    usi: input.usi,
    street: input.address?.full_address,
    suburb: input.address?.suburb,
    state: input.address?.state,
    postcode: input.address?.postcode,
    emergencyName: input.emergency_contact?.name,
    emergencyPhone: input.emergency_contact?.contact_number,
  })
  return { id: user.userId }
}

export function updateUnavailability(asked: Asked, { id, unavailability }: Arguments) {
  const { work, user } = asked
  needSelf(asked, id)
  // With nothing sent this is an empty object, which means no days off.
  const days = Object(unavailability) as Record<string, boolean>
  // Days are stored as numbers from 1, in the order of `WEEKDAYS`: the first and fifth ticked give
  // 1 and 5. The list replaces the former one, so a day left out becomes available again.
  const daysOff = WEEKDAYS.flatMap((day, i) => (days[day] ? [i + 1] : []))
  const known = work.availability.find(({ userId }) => userId === user.userId)
  // Keeps one record for each user by changing the one that is there.
  if (known) work.availability.change(known.id, { daysOff })
  else work.availability.add({ userId: user.userId, daysOff })
  return { id: user.userId }
}

export function changePassword({ platform, user }: Asked, password: unknown) {
  const account = platform.people.account(user.accountId ?? '')
  // A missing account, a value that isn't text and a short text share one refusal. Exactly 8
  // characters pass.
  if (!account || typeof password !== 'string' || password.length < 8)
    throw new Refusal(400, 'A password needs 8 characters or more')
  account.password = password
  return { id: user.userId }
}

interface ProofInput {
  document_name?: string
  /** Which competency or induction it proves. */
  object?: number | string
  issue_date?: string | null
  expiry_date?: string | null
  attachment?: unknown
  comments?: string
  email_to?: string
}

/** The office looks at it before it counts. */
export function takeProof(asked: Asked, kind: Qualification['kind'], input: ProofInput): number {
  const wanted = asked.work.qualifications.need(Number(input.object))
  if (wanted.kind !== kind) throw new Refusal(400, `"${wanted.name}" is no ${kind}`)
  if (!asked.storedFile(input.attachment)) throw new Refusal(400, 'A photo of the document is expected')
  // Whether dates are needed is asked of the same view that describes the qualification to the
  // screens, so both follow one rule.
  const { expiry_required, issue_required } = showQualification(wanted)
  const { issue_date: issued, expiry_date: expires } = input
  if ((issue_required && !issued) || (expiry_required && !expires))
    throw new Refusal(400, `"${wanted.name}" needs its dates`)
  // Whole days are compared, so a proof that expires on its day of issue is accepted. The check is
  // skipped when either date is absent.
  if (issued && expires && dayOf(expires) < dayOf(issued))
    throw new Refusal(400, 'It expires before it begins')
  // The result isn't looked at, so a proof is taken even if no letter goes out.
  asked.mail(input.email_to, input.document_name ?? wanted.name, input.comments ?? '')
  // `push` gives the new length, which serves as the id: the first proof is 1, the second 2. Ids
  // stay distinct only while proofs are added and not removed.
  return asked.older.proofs.push({ ...input })
}

/**
 * An absent id becomes NaN, which equals nothing, so it is refused as well. "12" matches user 12.
 */
function needSelf({ user }: Asked, id: unknown) {
  if (Number(id) !== user.userId) throw new Refusal(403, 'You can change only your own record')
}
