import { delMany, get, getMany, keys, set, update } from 'idb-keyval'
import { pageStore, rememberForChanges } from '#/device/pageStore'
import { isNative } from '#/device/platform'
import { preferences } from '#/device/preferences'
import { secureVault } from '#/device/vault'
import { host } from './host'
import { plainCopy } from './plainCopy'
import {
  type KeyValueKey,
  keysAtStart,
  keysOf,
  type OfflineDataType,
  offlineDataPrefix,
  parseStored,
  type SharedPreferenceKey,
  sharedPreferenceKeys,
  storageKeys,
  type StorageKey,
  type StorageRow,
  type StoredValue,
  type Whose,
} from './storageKeys'

/** As the library names it by default. */
const store = pageStore('keyval-store', 'keyval')

/** Where one key lives. Both give and take plain data. */
interface Backend {
  read(key: string): Promise<unknown>
  write(key: string, value: unknown): Promise<void>
  remove(keys: string[]): Promise<unknown>
  keys(): Promise<string[]>
}

/** Here lies what is nowhere else. */
const madeHere: readonly Whose[] = ['everyones', 'work', 'records']
rememberForChanges(keysOf(...madeHere))

export const isStorageFull = (error: unknown): boolean =>
  (error as Error | null)?.name === 'QuotaExceededError'

/** On a full device everything gives way to unsent work, and the lists to all but each other: the server has them too. */
async function makingRoom(key: string, write: () => Promise<void>): Promise<void> {
  const { whose } = storageKeys[key as StorageKey]
  const waysToMakeRoom = whose === 'lists' ? [] : [() => delMany(keysOf('lists'), store)]
  if (madeHere.includes(whose)) waysToMakeRoom.push(() => host.makeRoom())
  for (;;)
    try {
      return await write()
    } catch (error) {
      const makeRoom = isStorageFull(error) && waysToMakeRoom.shift()
      if (makeRoom) await makeRoom()
      else {
        // The queue tells by itself.
        if (whose === 'work' || whose === 'records') host.notKept(whose === 'work')
        throw error
      }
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
      const values = (async () =>
        getMany<unknown>(
          asked.map((one) => one.key),
          store,
        ))()
      // One that can't be read must not take the others along.
      asked.forEach((one, at) => one.answer(values.then((all) => all[at]).catch(() => get(one.key, store))))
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
    return makingRoom(key, () => set(key, value, store))
  },
  remove(keys) {
    for (const key of keys) readEarly.delete(key)
    return delMany(keys, store)
  },
  keys: async () => (await keys(store)).map(String),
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

const phoneVault = (name: string): Backend => {
  const vault = secureVault(name)
  return {
    read: async (key) => (await vault.getValue(key)) ?? undefined,
    write: (key, value) => vault.setValue(key, value),
    remove: (keys) => Promise.all(keys.map((key) => vault.removeValue(key))),
    // The sign-in empties its own vaults.
    keys: async () => (name === storageKeys.jwt.at ? ['jwt'] : []),
  }
}

function backendOf(key: StorageKey): Backend {
  const { at }: StorageRow = storageKeys[key]
  if (!at || !isNative()) return keyValueStore
  if (at.endsWith('-vault')) return phoneVault(at)
  // The tables of the drafts have a store of their own; here lies what earlier versions have left.
  return at === 'preferences' ? phonePreferences : keyValueStore
}

type OfflineKey<Type extends OfflineDataType> = `${typeof offlineDataPrefix}${Type}`
type AutocompleteType = OfflineDataType extends infer Type
  ? Type extends `${infer Name}Autocomplete`
    ? Name
    : never
  : never

/** The one way to what the app keeps on the device, by key: `storageKeys` has them all. */
export class StorageService {
  isSharedPreference(key: string): key is SharedPreferenceKey {
    return sharedPreferenceKeys.some((shared) => shared === key)
  }

  useNativeStorage(key: string): boolean {
    return this.isSharedPreference(key) && isNative()
  }

  /** What is usable of the stored value, or the default. */
  async getItem<Key extends StorageKey>(key: Key): Promise<StoredValue<Key> | null>
  async getItem<Key extends StorageKey>(key: Key, defaultValue: StoredValue<Key>): Promise<StoredValue<Key>>
  async getItem(key: StorageKey, defaultValue: unknown = null): Promise<unknown> {
    const stored = await backendOf(key).read(key)
    return parseStored(key, stored) ?? defaultValue
  }

  /** Reads at once what the start will ask for one by one, in a fraction of the time. */
  readAhead(): void {
    for (const key of keysAtStart.filter((one) => backendOf(one) === keyValueStore)) {
      const value = readTogether(key)
      // A failure is for whoever asks.
      value.catch(() => undefined)
      readEarly.set(key, value)
    }
    setTimeout(() => readEarly.clear(), READ_EARLY_MS)
  }

  /** Another tab has written since. */
  forgetReadAhead(): void {
    readEarly.clear()
  }

  /** Stores a plain copy of the value as it is at this moment. */
  async setItem(key: StorageKey, value: unknown): Promise<void> {
    await backendOf(key).write(key, plainCopy(value))
  }

  /**
   * Changes the value in one step, so that no tab loses what another one has written. `change` gets it as it lies there,
   * with whatever this version of the app can't use.
   */
  async changeItem(key: KeyValueKey, change: (stored: unknown) => unknown): Promise<void> {
    readEarly.delete(key)
    await makingRoom(key, () => update<unknown>(key, (value) => plainCopy(change(value)), store))
  }

  async removeItem(key: StorageKey): Promise<void> {
    await backendOf(key).remove([key])
  }

  /** Whether this device knows nothing of the app, but for what may lie in its vaults. */
  async isEmpty(): Promise<boolean> {
    const keys = await Promise.all([keyValueStore.keys(), phonePreferences.keys()])
    return keys.flat().length === 0
  }

  async clearAll(): Promise<void> {
    await this.clearAllExcept([])
  }

  /** Empties the device's storage but for these keys. */
  async clearAllExcept(kept: readonly StorageKey[]): Promise<void> {
    // Key by key: what is kept is never gone, not even for the moment at which the app may be closed.
    const isKept = (key: string) => kept.some((one) => one === key)
    const backends = isNative()
      ? [keyValueStore, phonePreferences, phoneVault(storageKeys.jwt.at)]
      : [keyValueStore]
    const cleared = backends.map(async (backend) => {
      await backend.remove((await backend.keys()).filter((key) => !isKept(key)))
    })
    for (const key of Object.keys(localStorage))
      if (!this.isSharedPreference(key) && !isKept(key)) localStorage.removeItem(key)
    await Promise.all(cleared)
  }

  /** All shared preferences at once, null where there is none. */
  async getUserData(): Promise<{ [Key in SharedPreferenceKey]: StoredValue<Key> | null }> {
    const entries = sharedPreferenceKeys.map(async (key) => [key, await this.getItem(key)] as const)
    return Object.fromEntries(await Promise.all(entries)) as {
      [Key in SharedPreferenceKey]: StoredValue<Key> | null
    }
  }

  setOfflineData(type: OfflineDataType, list: unknown): Promise<void> {
    return this.setItem(`${offlineDataPrefix}${type}`, list)
  }

  /** Null also for a type of record that no list is kept of. */
  async getOfflineData<Type extends OfflineDataType>(
    type: Type,
  ): Promise<StoredValue<OfflineKey<Type>> | null> {
    const key = `${offlineDataPrefix}${type}` as OfflineKey<Type>
    return key in storageKeys ? this.getItem(key) : null
  }

  setOfflineAutocomplete(type: AutocompleteType, list: unknown): Promise<void> {
    return this.setOfflineData(`${type}Autocomplete`, list)
  }

  getOfflineAutocomplete(type: string) {
    return this.getOfflineData(`${type as AutocompleteType}Autocomplete`)
  }

  /** Brings stored data up to this version of the app and loads the drafts. Keys can be used before. */
  async initialise(): Promise<void> {
    const { startStorage } = await import('./storageStart')
    await startStorage()
  }
}

export const storageService = new StorageService()
