import { isMe } from '#/state/isMe'
import { AppStore } from '#/state/stores/AppStore'
import { isServerId } from '#/offline/isServerId'
import { operationsOf } from '#/offline/queue/lookups'
import { recordName } from '#/offline/queue/operationKinds'
import { NoAnswer } from '#/offline/queue/outcome'
import { stateOf } from '#/offline/queue/running'
import { makeFormattedDate, timeRangeText } from '#/util/dates'
import { placeRows } from '#/util/typedTimes'
import { DataStore } from '../stores/DataStore'
import type { EntityId } from '../stores/entityTypes'
import { isSame, textOf, valueText } from '#/state/edits'
import { t } from '#/foundation/texts/translator'
import { fingerprint, idOf, idsOf } from '../writes/findArrived'
import type { LegacyTimesheet } from '../records'
import type { PhotoDocket, Reference, TimesheetPayload } from '../writes/payloads'
import type { OfflineRecords } from './lists/offlineLists'

/** A timesheet that only this device has, in the shape of the server's. */
export type OfflineTimesheet = OfflineRecords['timesheets']

type Values = Omit<TimesheetPayload, 'id'>
export type TimesheetField = keyof Values
type Name = TimesheetField

/** One field of a timesheet, as the older screens send it. */
interface Field<Value> {
  /** A translation key, where people can correct each other in it. */
  label?: string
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
  isMe({ id: userId }) ? AppStore.user?.fullName : DataStore.users.get(userId)?.full_name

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
  const isUnderWay = operationsOf(recordName('docket', docket.id)).some(
    (change) => stateOf(change) !== 'failed',
  )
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
  client: link('client', { label: 'Client', hasCome: ifSaid }),
  project: link('project', { label: 'Project', hasCome: ifSaid }),
  task: link('task', { label: 'Task', hasCome: ifSaid }),
  assets: {
    label: 'Assets',
    kept: (assets) => ({ assets: assets ?? [] }),
    sent: ({ assets }) => assets.map(toReference),
    gist: idsOf,
    hasCome: isSame,
    atCheckOut: true,
  },
  allowances: {
    label: 'Allowances',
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
  comments: plain('comments', { label: 'Comments', hasCome: isSame, atCheckOut: true }),
  location: plain('location', { label: 'Location', hasCome: ifSaid }),
  checkin_geolocation: plain('checkin_geolocation', { gist: () => null, isNew: true }),
  docket: {
    label: 'Docket',
    kept: (docket, id) => ({ docket: docket ? keptDocket(id, docket) : undefined }),
    sent: (record) => photoDocketOf(record, 'docket.png'),
    gist: (docket) =>
      docket && [
        docket.number || null,
        docket.comments || null,
        docket.date || null,
        // An address is signed anew for each reader.
        docket.s3Path ?? fingerprint(docket.image?.data.replace(/^(https?:[^?]+).*/, '$1')),
      ],
    // Its photo has another address by now.
    hasCome: (there, sent) => (Object(there)[0] ?? null) === (Object(sent)[0] ?? null),
    atCheckOut: true,
  },
  digital_docket: {
    label: 'timesheet.digitalDocket',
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

/** What a change brings beside its corrections, such as a signature. */
export const additionsIn = (change: Partial<Values>): Partial<Values> =>
  pick<Name>(
    (name) => name !== 'user' && !!fieldOf(name).isNew && !!change[name],
    (name) => change[name],
  )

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

/** Hours mean something as a whole only. */
const hours: readonly Name[] = ['submitted_date', 'activities', 'break_time']

/** What a timesheet says in a field, for whoever has written something else there. */
export function fieldText(name: Name, record: LegacyTimesheet): string {
  if (hours.includes(name))
    return record.timesheet_activities.map((row) => timeRangeText(row as TimeRow)).join(', ')
  const values = [Reflect.get(record, name === 'digital_docket' ? 'digital_dockets' : name)].flat()
  const texts = values.map((value) => value?.docket_template?.title ?? valueText(value))
  return `${t(fieldOf(name).label!)}: ${texts.join(', ') || '–'}`
}
type TimeRow = Parameters<typeof timeRangeText>[0]

/** What others have made of the fields that a worker has changed as well, in words. */
export function contestedIn(there: LegacyTimesheet, own: OfflineTimesheet): string[] {
  const { changes, before, sent = [] } = own
  if (!changes || !before) return []
  const ours = [before, own, ...sent]
  // A signature is about all of it.
  const said = changes.signature ? names : namesIn(changes)
  const changed = said.filter((name) => fieldOf(name).label || hours.includes(name))
  const textIn = (record: OfflineTimesheet, name: Name) =>
    textOf((hours.includes(name) ? hours : [name]).map((one) => fieldOf(one).gist(fieldOf(one).sent(record))))
  const contested = changed.filter(
    (name) => !ours.some((record) => textIn(record, name) === textIn(there, name)),
  )
  return [...new Set(contested.map((name) => fieldText(name, there)))]
}

/** All that makes a timesheet another one. */
export type Essence = { readonly [Of in Name]?: unknown }
export const essenceOf = (values: Partial<Values>): Essence =>
  pick<Name>(
    () => true,
    (name) => fieldOf(name).gist(values[name]),
  )

/** The server has all that was sent. */
export const hasAll = (there: OfflineTimesheet, sent: Essence): boolean =>
  names.every((name) => {
    const { hasCome, gist, sent: valueIn } = fieldOf(name)
    return !hasCome || hasCome(gist(valueIn(there)), sent[name])
  })

const timesIn = (activities: unknown) =>
  ((activities ?? []) as string[]).map((row) => row.slice(row.indexOf(',') + 1)).sort()

const spansIn = (times: readonly string[]) =>
  placeRows(times.map((row) => ({ start_time: row.slice(0, 5), end_time: row.slice(6) })))

/**
 * Nobody works the same hours twice: it is the same timesheet, whoever has written it, and corrected its words since. One that
 * `isNew`, made since it went out, may have had its hours corrected as well.
 */
export function isArrived(there: OfflineTimesheet, sent: Essence, isNew: boolean): boolean {
  const times = timesIn(sent.activities)
  if (times.length === 0) return hasAll(there, sent)
  const hours = timesIn(fields.activities.gist(fields.activities.sent(there)))
  if (!isNew) return isSame(hours, times)
  return spansIn(times).some((one) =>
    spansIn(hours).some((other) => one.start < other.end && other.start < one.end),
  )
}

/** What its writer has changed in a timesheet since it went out. */
export function changesSince(sent: Essence, values: Partial<Values>): Partial<Values> {
  const isChanged = (name: Name) => name in values && !isSame(fieldOf(name).gist(values[name]), sent[name])
  const withHours = hours.some(isChanged)
  return pick<Name>(
    (name) => isChanged(name) || (withHours && (hours.includes(name) || name === 'utcOffset')),
    (name) => values[name],
  )
}
