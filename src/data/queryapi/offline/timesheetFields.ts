import { AppStore } from '#/state/stores/AppStore'
import { isServerId } from '#/offline/isServerId'
import { queuedChanges } from '#/offline/queue/lookups'
import { NoAnswer } from '#/offline/queue/outcome'
import { stateOf } from '#/offline/queue/running'
import { makeFormattedDate } from '#/util/dates'
import { DataStore } from '../stores/DataStore'
import type { EntityId } from '../stores/entityTypes'
import { isSame, textOf } from '#/state/edits'
import { fingerprint, idOf, idsOf } from '../writes/findArrived'
import type { PhotoDocket, Reference, TimesheetPayload } from '../writes/payloads'
import type { OfflineRecords } from './lists/offlineLists'

/** A timesheet that only this device has, in the shape of the server's. */
export type OfflineTimesheet = OfflineRecords['timesheets']

type Values = Omit<TimesheetPayload, 'id'>
type Name = keyof Values

/** One field of a timesheet, as the older screens send it. */
interface Field<Value> {
  /** The parts of the device's record that show it. */
  kept(value: Value, id: number): { [Part in keyof OfflineTimesheet]?: unknown }
  /** From that record, or from the server's, as the server wants it. */
  sent(record: OfflineTimesheet): Value
  /** Two values with the same gist are the same. */
  gist(value: Value): unknown
  /** There is nothing to compare: what is given is new. */
  isNew?: true
  /** Whether the server may have it from what was sent, by their gists. It is not asked about the other fields. */
  hasCome?(there: unknown, sent: unknown): boolean
  /** A check-out brings it too. */
  atCheckOut?: true
}

/** The photo of a paper docket; its address in storage when it was uploaded before the connection went. */
interface OfflinePhotoDocket {
  id: number
  number: string | null
  comments: string | null
  image: string | null
  docket_date: string | null
  s3Path?: string
}

export const now = () => makeFormattedDate().as('apiPost')
/** "HH:mm" as it stands in the text, wherever the device is by now. */
export const timeOfDay = (time: string | null) => time?.replace(/^.*T/, '').slice(0, 5) ?? ''

const toReference = ({ id }: Reference): Reference => ({ id })
/** What is absent stays so. */
const reference = (record?: Reference | null) => record && toReference(record)

/** A supervisor also writes timesheets for others. */
const nameOf = (userId: EntityId) =>
  Number(userId) === Number(AppStore.user?.user_id)
    ? AppStore.user?.fullName
    : DataStore.users.get(userId)?.full_name

const keptDocket = (id: number, docket: PhotoDocket): OfflinePhotoDocket => ({
  id,
  number: docket.number ?? '',
  comments: docket.comments ?? '',
  image: docket.image?.data ?? '',
  docket_date: docket.date ?? '',
  s3Path: docket.s3Path,
})

/** The photo of a paper docket, from its record on the device. */
export function photoDocketOf({ docket }: OfflineTimesheet, filename: string): PhotoDocket | undefined {
  if (!docket) return undefined
  const { comments, docket_date: date, number, image, s3Path } = docket as OfflinePhotoDocket
  return { comments, date, number, ...(s3Path ? { s3Path } : { image: { data: image ?? '', filename } }) }
}

/** A docket that is on its way to the server goes first; one that was refused can't be named. */
export function digitalDocketOf({ digital_dockets: [docket] }: OfflineTimesheet) {
  if (!docket) return undefined
  if (isServerId(docket.id)) return { id: docket.id }
  const isUnderWay = queuedChanges().operationServices.some((change) => {
    const { action, entityId } = change.getSnapshot().context
    return action === 'docketCreate' && entityId === String(docket.id) && stateOf(change) !== 'failed'
  })
  if (isUnderWay) throw new NoAnswer('The docket of this timesheet has not been sent yet')
  return undefined
}

/** The server fills in from the shift what was not said. */
const ifSaid = (there: unknown, sent: unknown) => !sent || isSame(there, sent)

/** What lies in the record under its own name. */
const plain = <Of extends Name, const More extends object>(name: Of, more: More) => {
  const field = {
    kept: (value: unknown) => ({ [name]: value }),
    sent: (record: OfflineTimesheet) => Reflect.get(record, name),
    gist: (value: unknown) => value || null,
  }
  return { ...field, ...more } as Field<Values[Of]> & More
}
const link = <Of extends Name, const More extends object>(name: Of, more: More) =>
  plain(name, {
    sent: (record: OfflineTimesheet) => reference(Reflect.get(record, name) as Reference | null),
    gist: idOf,
    ...more,
  })

/** Everything that the older screens say in a timesheet. */
const fields = {
  user: {
    kept: (user) => ({ user: { id: Number(user.id), full_name: nameOf(user.id) } }),
    sent: ({ user }) => ({ id: user!.id }),
    gist: idOf,
    isNew: true,
  },
  allocation: link('allocation', { isNew: true }),
  order: link('order', { isNew: true, hasCome: ifSaid }),
  client: link('client', { hasCome: ifSaid }),
  project: link('project', { hasCome: ifSaid }),
  task: link('task', { hasCome: ifSaid }),
  assets: {
    kept: (assets) => ({ assets: assets ?? [] }),
    sent: ({ assets }) => assets.map(toReference),
    gist: idsOf,
    hasCome: isSame,
    atCheckOut: true,
  },
  allowances: {
    kept: (allowances) => ({
      allowances: (allowances ?? []).map((allowance) => DataStore.allowances.get(allowance.id) ?? allowance),
    }),
    sent: ({ allowances }) => allowances.map(toReference),
    gist: idsOf,
    hasCome: isSame,
    atCheckOut: true,
  },
  // It says how the hours are meant, and goes with them.
  utcOffset: plain('utcOffset', { gist: () => null }),
  activities: {
    // They get their days when the record is whole.
    kept: (activities = []) => ({
      timesheet_activities: activities.map((activity, place) => ({ id: place, ...activity })),
    }),
    sent: ({ timesheet_activities }) =>
      timesheet_activities.map(({ activity, start_time, end_time }) => ({
        activity: reference(activity) ?? null,
        start_time: timeOfDay(start_time),
        end_time: timeOfDay(end_time),
      })),
    gist: (activities = []) =>
      activities.map((row) => [idOf(row.activity), row.start_time, row.end_time].join()).sort(),
    hasCome: isSame,
  },
  break_time: {
    kept: (minutes) => ({ break_time: String(minutes ?? 0) }),
    sent: ({ break_time }) => (break_time ? Number(break_time) : null),
    gist: (minutes) => minutes ?? 0,
    hasCome: isSame,
    atCheckOut: true,
  },
  submitted_date: plain('submitted_date', { gist: (date?: string | null) => date?.slice(0, 10) ?? null }),
  comments: plain('comments', { hasCome: isSame, atCheckOut: true }),
  location: plain('location', { hasCome: ifSaid }),
  checkin_geolocation: plain('checkin_geolocation', { gist: () => null, isNew: true }),
  docket: {
    kept: (docket, id) => ({ docket: docket ? keptDocket(id, docket) : undefined }),
    sent: (record) => photoDocketOf(record, 'docket.png'),
    gist: (docket) =>
      docket && [
        docket.number || null,
        docket.comments || null,
        docket.date || null,
        docket.s3Path ?? fingerprint(docket.image?.data),
      ],
    // Its photo has another address by now.
    hasCome: (there, sent) => (Object(there)[0] ?? null) === (Object(sent)[0] ?? null),
    atCheckOut: true,
  },
  digital_docket: {
    kept: (docket) => ({ digital_dockets: docket ? [docket] : [] }),
    sent: digitalDocketOf,
    gist: idOf,
    hasCome: ifSaid,
    atCheckOut: true,
  },
  signature: {
    kept: (signature) => ({ signature: signature?.image.data, signature_name: signature?.name }),
    sent: ({ signature, signature_name }) =>
      signature ? { image: { data: signature, filename: 'signature.png' }, name: signature_name } : undefined,
    // Whoever signs again has other ink.
    gist: (signature) => signature?.name || null,
    isNew: true,
    hasCome: isSame,
    atCheckOut: true,
  },
  email_summary: plain('email_summary', {
    sent: ({ email_summary }: OfflineTimesheet) => email_summary ?? null,
    gist: (email: TimesheetPayload['email_summary']) => email?.recipient || null,
    isNew: true,
    atCheckOut: true,
  }),
} satisfies { [Of in Name]-?: Field<Values[Of]> }

const names = Object.keys(fields) as Name[]
const fieldOf = (name: Name) => fields[name] as Field<unknown>

export type CheckOutField = {
  [Of in keyof typeof fields]: (typeof fields)[Of] extends { atCheckOut: true } ? Of : never
}[keyof typeof fields]

const pick = <Picked extends Name>(wanted: (name: Name) => boolean, valueOf: (name: Name) => unknown) =>
  Object.fromEntries(names.filter(wanted).map((name) => [name, valueOf(name)])) as Pick<Values, Picked>

/** What a check-out says of its timesheet. */
export const atCheckOut = (values: Partial<Values>) =>
  pick<CheckOutField>(
    (name) => !!fieldOf(name).atCheckOut,
    (name) => values[name],
  )

/** The parts of the device's record that show these values. */
export const keptParts = (values: Partial<Values>, id: number, shown: readonly Name[] = names) =>
  Object.assign({}, ...shown.map((name) => fieldOf(name).kept(values[name], id))) as Partial<OfflineTimesheet>

/** A change leaves out what stays as it is. */
export const namesIn = (change: Partial<Values>): Name[] => names.filter((name) => change[name] !== undefined)

/** A timesheet of the device's as the server wants it. */
export const toSend = (record: OfflineTimesheet) =>
  pick<Name>(
    () => true,
    (name) => fieldOf(name).sent(record),
  )

/** The values that are not what they were. */
export const changedValues = (values: Partial<Values>, before: Partial<Values>): Partial<Values> =>
  pick<Name>(
    (name) => {
      const { gist, isNew } = fieldOf(name)
      return isNew ? !!values[name] : name in values && !isSame(gist(values[name]), gist(before[name]))
    },
    (name) => values[name],
  )

/** The same for two states of a timesheet with the same hours. */
export const textOfHours = (record: OfflineTimesheet): string =>
  textOf(
    (['submitted_date', 'activities', 'break_time'] as const).map((name) => {
      const { gist, sent } = fieldOf(name)
      return gist(sent(record))
    }),
  )

/** All that makes a timesheet another one. */
export type Essence = { readonly [Of in Name]?: unknown }
export const essenceOf = (values: Partial<Values>): Essence =>
  pick<Name>(
    () => true,
    (name) => fieldOf(name).gist(values[name]),
  )

/** Nobody works the same hours twice: what says all the same is the same timesheet, whoever has written it. */
export const isArrived = (there: OfflineTimesheet, sent: Essence): boolean =>
  names.every((name) => {
    const { hasCome, gist, sent: valueIn } = fieldOf(name)
    return !hasCome || hasCome(gist(valueIn(there)), sent[name])
  })
