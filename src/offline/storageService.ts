import { delMany, get, getMany, keys, set, update } from 'idb-keyval'
import { isNative } from '#/device/platform'
import { preferences } from '#/device/preferences'
import { secureVault } from '#/device/vault'
import { plainCopy } from './plainCopy'

/** Small values that a phone keeps in its own preferences, where they outlive the web view's data. */
export const sharedPreferenceKeys = [
  'jwt',
  'jwt_exp',
  'user',
  'language_bundle',
  'region',
  'settings',
  'offline.isForcedOffline',
  'rememberme',
  'client_id',
  'username',
  'local_db_version',
  'user_access',
  'swipe_components_already_seen',
  'recentlyUsedActivityIdsByTenantId',
] as const

export type SharedPreferenceKey = (typeof sharedPreferenceKeys)[number]

const sharedKeys: ReadonlySet<string> = new Set(sharedPreferenceKeys)

/** Reference lists are kept under this prefix. */
export const offlineDataPrefix = 'offline.data.new.'

/** The service token is a secret: on a phone it never lies in the preferences, which are plain text. */
const SECRET_KEY = 'jwt'
const sessionVault = secureVault('session-vault')

/** Where one key lives. Both give and take plain data. */
interface Backend {
  read(key: string): Promise<unknown>
  write(key: string, value: unknown): Promise<void>
  remove(keys: string[]): Promise<unknown>
  keys(): Promise<string[]>
}

/** On a full device these give way to everything else: the server has them too. */
const expendable = ['graph_cache_lists']

async function makingRoom(key: string, write: () => Promise<void>): Promise<void> {
  try {
    await write()
  } catch (error) {
    if ((error as Error | null)?.name !== 'QuotaExceededError' || expendable.includes(key)) throw error
    await delMany(expendable)
    await write()
  }
}

let askedNow: { key: string; answer: (value: Promise<unknown>) => void }[] = []

/** What is read in one moment shares a transaction: the start of the app reads dozens of small values. */
function readTogether(key: string): Promise<unknown> {
  return new Promise((answer) => {
    if (askedNow.push({ key, answer }) > 1) return
    queueMicrotask(() => {
      const asked = askedNow
      askedNow = []
      // Asynchronous: where the browser denies all storage, the call itself throws.
      const values = (async () => getMany<unknown>(asked.map((one) => one.key)))()
      // One that can't be read must not take the others along.
      asked.forEach((one, at) => one.answer(values.then((all) => all[at]).catch(() => get(one.key))))
    })
  })
}

/**
 * Read before anybody asked. Each answers one question: other tabs write too, and who asks again may do so to learn of
 * it.
 */
const readEarly = new Map<string, Promise<unknown>>()
/** What nobody has asked for in this time is forgotten. */
const READ_EARLY_MS = 3000

const keyValueStore: Backend = {
  async read(key) {
    const early = readEarly.get(key)
    readEarly.delete(key)
    // An empty value counts as none here, so that callers need one test only.
    return (await (early ?? readTogether(key))) || undefined
  },
  write(key, value) {
    readEarly.delete(key)
    return makingRoom(key, () => set(key, value))
  },
  remove(keys) {
    for (const key of keys) readEarly.delete(key)
    return delMany(keys)
  },
  keys: async () => (await keys()).map(String),
}

const phonePreferences: Backend = {
  async read(key) {
    const text = await preferences.get(key)
    if (!text) return undefined
    try {
      return JSON.parse(text)
    } catch (error) {
      console.error(`Unable to parse item ${key}: ${String(error)}`)
      return undefined
    }
  },
  write: (key, value) => preferences.set(key, JSON.stringify(value ?? null)),
  remove: (keys) => Promise.all(keys.map((key) => preferences.remove(key))),
  keys: () => preferences.keys(),
}

const phoneVault: Backend = {
  read: async (key) => (await sessionVault.getValue(key)) ?? undefined,
  write: (key, value) => sessionVault.setValue(key, value),
  remove: (keys) => Promise.all(keys.map((key) => sessionVault.removeValue(key))),
  keys: async () => [SECRET_KEY],
}

/** The one way to what the app keeps on the device, by key. */
export class StorageService {
  isSharedPreference(key: string): key is SharedPreferenceKey {
    return sharedKeys.has(key)
  }

  useNativeStorage(key: string): boolean {
    return this.isSharedPreference(key) && isNative()
  }

  /** The value, or the default when there is none or it can't be read. */
  async getItem<Value>(key: string): Promise<Value | null>
  async getItem<Value>(key: string, defaultValue: Value): Promise<Value>
  async getItem(key: string, defaultValue: unknown = null): Promise<unknown> {
    const value = await this.backend(key).read(key)
    return value === undefined ? defaultValue : value
  }

  /** Reads at once what the start will ask for one by one, in a fraction of the time. */
  readAhead(keys: readonly string[]): void {
    for (const key of keys.filter((one) => !this.useNativeStorage(one))) {
      const value = readTogether(key)
      // A failure is for whoever asks.
      value.catch(() => undefined)
      readEarly.set(key, value)
    }
    setTimeout(() => readEarly.clear(), READ_EARLY_MS)
  }

  /** Stores a plain copy of the value as it is at this moment. */
  async setItem(key: string, value: unknown): Promise<void> {
    await this.backend(key).write(key, plainCopy(value))
  }

  /** Changes the value in one step, so that no tab loses what another one has written. Not for shared preferences. */
  async changeItem(key: string, change: (value: unknown) => unknown): Promise<void> {
    readEarly.delete(key)
    await makingRoom(key, () => update<unknown>(key, (value) => plainCopy(change(value))))
  }

  async removeItem(key: string): Promise<void> {
    await this.backend(key).remove([key])
  }

  async clearAll(): Promise<void> {
    await this.clearAllExcept([])
  }

  /** Empties the device's storage but for these keys and the keys that begin with one of the prefixes. */
  async clearAllExcept(kept: readonly string[], keptPrefixes: readonly string[] = []): Promise<void> {
    // Key by key: what is kept is never gone, not even for the moment at which the app may be closed.
    const isKept = (key: string) =>
      kept.includes(key) || keptPrefixes.some((prefix) => key.startsWith(prefix))
    const backends = isNative() ? [keyValueStore, phonePreferences, phoneVault] : [keyValueStore]
    const cleared = backends.map(async (backend) => {
      await backend.remove((await backend.keys()).filter((key) => !isKept(key)))
    })
    for (const key of Object.keys(localStorage))
      if (!this.isSharedPreference(key) && !isKept(key)) localStorage.removeItem(key)
    await Promise.all(cleared)
  }

  /** All shared preferences at once, null where there is none. */
  async getUserData(): Promise<Record<SharedPreferenceKey, unknown>> {
    const entries = sharedPreferenceKeys.map(async (key) => [key, await this.getItem(key)] as const)
    return Object.fromEntries(await Promise.all(entries)) as Record<SharedPreferenceKey, unknown>
  }

  setOfflineData(type: string, list: unknown): Promise<void> {
    return this.setItem(offlineDataPrefix + type, list)
  }

  getOfflineData<List>(type: string): Promise<List | null> {
    return this.getItem<List>(offlineDataPrefix + type)
  }

  setOfflineAutocomplete(type: string, list: unknown): Promise<void> {
    return this.setOfflineData(`${type}Autocomplete`, list)
  }

  getOfflineAutocomplete<List>(type: string): Promise<List | null> {
    return this.getOfflineData<List>(`${type}Autocomplete`)
  }

  /** Brings stored data up to this version of the app and loads the drafts. Keys can be used before. */
  async initialise(): Promise<void> {
    const { startStorage } = await import('./storageStart')
    await startStorage()
  }

  private backend(key: string): Backend {
    if (!this.useNativeStorage(key)) return keyValueStore
    return key === SECRET_KEY ? phoneVault : phonePreferences
  }
}

export const storageService = new StorageService()
