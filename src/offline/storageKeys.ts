import { LEFT_WRITES, parseLeftWrites } from '#/device/pageStore'
import {
  anything,
  filled,
  flag,
  id,
  idText,
  json,
  list,
  number,
  oneOf,
  orElse,
  pair,
  type Parsed,
  type Parser,
  record,
  table,
  text,
  whole,
} from '#/util/parsers'
import { operationKinds } from './queue/operationKinds'
import type {
  OfflineAction,
  GraphOperation,
  QueuedGraphOperation,
  QueuedOperation,
} from './queue/queuedChange'
import type { HandedOverDraft } from './migrations/drafts'
import type { SavedItem } from './SavedItemsStore'

/** Whose a value is; `leftBy` says what that means when the storage is cleared. */
export type Whose =
  /** The device's: whoever works here next goes on with it. */
  | 'device'
  /** The login form's, which begins with it. */
  | 'loginForm'
  | 'rememberedLogin'
  /** The user's at the identity server, behind all tenants. */
  | 'signIn'
  /** The running session's, and there before all else of it. */
  | 'token'
  /** The signed-in worker's, and worth nothing without them. */
  | 'session'
  /** Made here, and not on the server yet: it waits for its worker, also while others work here. */
  | 'work'
  /** The server's records, with what the worker has changed in them. These changes wait as well. */
  | 'records'
  /** The days of the dashboard. What is gone of them is fetched again, or made anew from the queue. */
  | 'cache'
  /** The server's lists, which can be fetched again. */
  | 'lists'
  /** Unsent work of several workers: each entry names its owner. */
  | 'everyones'

/** What a session that its worker did not end leaves to them, whoever else signs in. */
export const unsentWork = ['everyones', 'work', 'records', 'cache', 'lists'] as const

/** Who clears the storage, and what each of them leaves there. Nobody but a reset takes unsent work away. */
export const leftBy = {
  /** The worker logs out; what they have not sent was set aside. */
  logout: ['device', 'everyones', 'signIn'],
  olderLogout: ['device', 'everyones', 'loginForm'],
  /** Somebody else signs in: the same, and their own session has begun already. */
  nextWorker: ['device', 'everyones', 'signIn', 'loginForm', 'rememberedLogin', 'token'],
  /** The stored data could not be brought up to a new version of the app. */
  failedUpdate: [...unsentWork, 'loginForm', 'rememberedLogin'],
  reset: ['signIn'],
} as const satisfies Record<string, readonly Whose[]>

export interface StorageRow {
  whose: Whose
  /** Where a phone keeps it, when not in the key-value store. A browser has only that one and the page's own. */
  at?: 'preferences' | 'page' | 'form_result' | 'digital_docket' | 'site_diary' | `${string}-vault`
  /** Each start needs it, and reads it in one step with the others. */
  atStart?: true
  /** What is usable of what lies there: an earlier version may have written it, or only half of it. */
  parse: Parser<unknown>
}

export const offlineDataPrefix = 'offline.data.new.'

const action = oneOf(...(Object.keys(operationKinds) as OfflineAction[]))
const operation = record<GraphOperation>({ operationName: text, variables: record({}) })
const drafts = table(record<SavedItem>({ item: record<SavedItem['item']>({}) }))
const snapshot = json(table(record({})))
/** Its other fields matter to the rooms above. */
const user = record({ tenant_id: idText, user_id: id, username: orElse(text, () => '') })
const owner: Parser<string> = (given) => (text(given)?.includes('/') ? String(given) : undefined)
const choices = list(record({ label: text, value: id }))
const flagsByTenant = list(pair(text, table(flag)))
/** Some rows that were stored long ago lack the lists inside them. */
const rows = (...innerLists: string[]) => {
  const inner = orElse(list(record<object>({})), () => [])
  return list(record({ id, ...Object.fromEntries(innerLists.map((name) => [name, inner])) }))
}

/** Everything that the app keeps on a device. */
export const storageKeys = {
  // What phones share with the earliest versions of the app.
  jwt: { whose: 'token', at: 'session-vault', atStart: true, parse: text },
  jwt_exp: { whose: 'token', at: 'preferences', parse: number },
  user: { whose: 'session', at: 'preferences', atStart: true, parse: user },
  language_bundle: { whose: 'session', at: 'preferences', atStart: true, parse: table(text) },
  region: { whose: 'loginForm', at: 'preferences', parse: text },
  settings: { whose: 'session', at: 'preferences', atStart: true, parse: table(anything) },
  'offline.isForcedOffline': { whose: 'session', at: 'preferences', atStart: true, parse: flag },
  rememberme: { whose: 'rememberedLogin', at: 'preferences', parse: flag },
  client_id: { whose: 'loginForm', at: 'preferences', parse: idText },
  username: { whose: 'rememberedLogin', at: 'preferences', parse: text },
  local_db_version: { whose: 'device', at: 'preferences', atStart: true, parse: text },
  user_access: { whose: 'token', at: 'preferences', parse: list(id) },
  swipe_components_already_seen: { whose: 'session', at: 'preferences', parse: table(flag) },
  recentlyUsedActivityIdsByTenantId: { whose: 'device', at: 'preferences', parse: table(list(text)) },

  // Who is signed in, and whose the rest is.
  authenticationData: {
    whose: 'signIn',
    at: 'authentication-vault',
    atStart: true,
    parse: record({ accessToken: text }),
  },
  authorisationDataByTenantId: {
    whose: 'signIn',
    at: 'authorisation-vault',
    atStart: true,
    parse: table(record({ tenantId: id })),
  },
  currentTenantId: { whose: 'signIn', at: 'authorisation-vault', atStart: true, parse: idText },
  rememberedPassword: { whose: 'rememberedLogin', at: 'remembered-login-vault', parse: text },
  /** Where earlier versions kept it. */
  happydays: { whose: 'session', atStart: true, parse: text },
  session_owner: { whose: 'everyones', atStart: true, parse: owner },

  // The device.
  deviceId: { whose: 'device', parse: text },
  pushNotificationDeviceId: { whose: 'device', parse: text },
  pushNotificationDeviceChannel: { whose: 'device', parse: oneOf('APNS', 'FCM') },
  oldPushNotificationDeviceId: { whose: 'session', parse: text },
  'flags.lastValues': { whose: 'device', atStart: true, parse: flagsByTenant },
  selected_language: { whose: 'device', atStart: true, parse: text },
  translations: { whose: 'session', parse: json(table(filled(table(text)))) },
  save_to_gallery: { whose: 'session', parse: flag },
  pdf_viewer_url: { whose: 'session', parse: text },
  local_notifications: { whose: 'session', parse: list(record({ notificationId: number })) },

  // Unsent work.
  'offline.queue': {
    whose: 'everyones',
    atStart: true,
    parse: list(record<QueuedOperation>({ queueId: text, entityId: text, action })),
  },
  'offline.graphQueue': {
    whose: 'everyones',
    atStart: true,
    parse: list(record<QueuedGraphOperation>({ queueId: text, cacheId: text, operation })),
  },
  /** Form drafts that an update took off the list because they belong on the server, until it has them. */
  'offline.formDraftsToSend': {
    whose: 'everyones',
    atStart: true,
    parse: list(record<HandedOverDraft>({ id: text })),
  },
  /** Work of those who left the device to somebody else, by owner and key. */
  'offline.leftWork': { whose: 'everyones', atStart: true, parse: table(table(anything)) },
  forms_multisave: { whose: 'work', at: 'form_result', atStart: true, parse: drafts },
  dockets_multisave: { whose: 'work', at: 'digital_docket', atStart: true, parse: drafts },
  crew_timesheets_multisave: { whose: 'work', at: 'site_diary', atStart: true, parse: drafts },
  /** What is being corrected of form results that were submitted, by their ids. */
  form_corrections: { whose: 'work', parse: table(record({})) },
  /** Leave requests, proofs of competencies and older timesheets that are still being filled in, with their photos. */
  profile_drafts: { whose: 'work', parse: table(record({})) },
  /** Writes of which nobody knows yet whether the server has them, so that none arrives twice. */
  unanswered_writes: {
    whose: 'work',
    parse: list(record({ id: text, write: text, draft: text, since: number, content: anything })),
  },
  /** What a supervisor has written for the crew of a shift, and for that of a day, until it is sent. */
  allocation_timesheets: { whose: 'work', parse: list(record({ allocation: record({ id }) })) },
  crew_timesheets: { whose: 'work', parse: list(record({ allocation: record({ id }) })) },
  /** The ids that the server has given to records whose change is not through yet, by change. */
  'offline.data.new.adoptions': {
    whose: 'work',
    parse: table(record({ kind: oneOf('form', 'docket', 'timesheet'), oldId: text, newId: number })),
  },

  // The dashboard's cache.
  graph_cache: { whose: 'cache', atStart: true, parse: snapshot },
  /** The records that were last changed here, and so those of all unsent changes. */
  graph_cache_recent: { whose: 'cache', atStart: true, parse: snapshot },
  /** Neither of them could be written lately: the queue knows more. */
  graph_cache_behind: { whose: 'cache', atStart: true, parse: flag },
  graph_cache_lists: { whose: 'lists', parse: snapshot },
  /** The timesheet that is open in its editor, and the address of that page. */
  open_timesheet: {
    whose: 'cache',
    atStart: true,
    parse: record<{ id: string; path: string }>({ id: text, path: text }),
  },
  graph_synced_at: { whose: 'session', atStart: true, parse: table(number) },
  'offline.queriedWorkerDayDates': { whose: 'session', atStart: true, parse: list(text) },

  // What the older screens read without a connection.
  'offline.data.new.formResults': { whose: 'records', parse: rows('result_data') },
  'offline.data.new.digitalDockets': { whose: 'records', parse: rows('result_data') },
  'offline.data.new.timesheets': {
    whose: 'records',
    parse: rows('timesheet_activities', 'allowances', 'assets', 'digital_dockets'),
  },
  'offline.data.new.allocations': { whose: 'records', parse: rows('my_form_results') },
  'offline.data.new.allocationsMyTeam': { whose: 'records', parse: rows('my_team') },
  /** When they were last fetched. */
  'offline.lastOnlineTime': { whose: 'lists', atStart: true, parse: text },
  'offline.data.new.activities': { whose: 'lists', parse: rows() },
  'offline.data.new.allowances': { whose: 'lists', parse: rows() },
  'offline.data.new.forms': { whose: 'lists', parse: rows() },
  'offline.data.new.materials': { whose: 'lists', parse: rows() },
  'offline.data.new.digitalDocketTemplates': { whose: 'lists', parse: rows() },
  'offline.data.new.projectAutocomplete': { whose: 'lists', parse: choices },
  'offline.data.new.assetAutocomplete': { whose: 'lists', parse: choices },
  'offline.data.new.clientAutocomplete': { whose: 'lists', parse: choices },
  'offline.data.new.supplierAutocomplete': { whose: 'lists', parse: choices },
  'offline.data.new.taskAutocomplete': { whose: 'lists', parse: choices },
  'offline.data.new.userAutocomplete': { whose: 'lists', parse: choices },

  // The connection.
  'offline.offlineStartTime': { whose: 'session', atStart: true, parse: text },
  'offline.events': { whose: 'session', parse: list(record({ name: text, eventFiredAt: text })) },

  // Texts that must be there at once.
  /** The saved forms of the first versions. */
  'forms.inProgress': { whose: 'session', at: 'page', parse: text },
  navigation_stack: { whose: 'session', at: 'page', parse: json(whole(filled(list(filled(list(text)))))) },
  /** Of the timesheet that is open in its editor: what was typed when the page was left. */
  typed_words: {
    whose: 'session',
    at: 'page',
    parse: json(record({ id: text, words: table(orElse(text, () => null)) })),
  },
  /** What a page had to give up when it was left. */
  [LEFT_WRITES]: { whose: 'everyones', at: 'page', parse: parseLeftWrites },
  reset_requested: { whose: 'session', at: 'page', parse: oneOf('1') },
  'ui-forced-mode': { whose: 'session', at: 'page', parse: oneOf('ios', 'md') },
} as const satisfies Record<string, StorageRow>

type Rows = typeof storageKeys
type At<Place> = { [Key in keyof Rows]: Rows[Key] extends { at: Place } ? Key : never }[keyof Rows]

export type StorageKey = Exclude<keyof Rows, At<'page'>>
/** The first versions kept everything there. */
export type PageKey = At<'page'> | `ls.${StorageKey}`
/** A phone keeps them in the key-value store as well. */
export type KeyValueKey = Exclude<StorageKey, At<'preferences' | `${string}-vault`>>
export type SharedPreferenceKey = At<'preferences'> | 'jwt'
/** The lists that the older screens read without a connection, by what follows `offlineDataPrefix` in their key. */
export type OfflineDataType = StorageKey extends infer Key
  ? Key extends `${typeof offlineDataPrefix}${infer Type}`
    ? Type
    : never
  : never
export type StoredValue<Key extends keyof Rows> = Parsed<Rows[Key]['parse']>

/** The stored value as far as it is usable; undefined when it is not. */
export const parseStored = <Key extends keyof Rows>(key: Key, stored: unknown) =>
  storageKeys[key].parse(stored) as StoredValue<Key> | undefined

const keysWhere = (isWanted: (row: StorageRow) => boolean) =>
  Object.entries<StorageRow>(storageKeys)
    .filter(([, row]) => isWanted(row))
    .map(([key]) => key as StorageKey)

export const keysAtStart = keysWhere(({ atStart }) => !!atStart)
export const keysOf = (...whose: Whose[]): StorageKey[] => keysWhere((row) => whose.includes(row.whose))
export const keysInVaults = keysWhere(({ at }) => !!at?.endsWith('-vault'))
/** The token counts among them: it lay there once. */
export const sharedPreferenceKeys = keysWhere(
  ({ at }) => at === 'preferences' || at === 'session-vault',
) as SharedPreferenceKey[]
