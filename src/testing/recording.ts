/** What the recorded methods take, all plug-ins together. */
export interface RecordedOptions {
  [name: string]: unknown
  path: string
  from: string
  to: string
  data: string
  key: string
  value: string
  prefix: string
  prefixedKey: string
  id: string
  notifications: { id: number }[]
  eventName: string
  callbackId: string
  database: string
  statement: string
  statements: string
  values: (string | number | null)[]
}

type Callback = (data: unknown, error?: unknown) => void
type Method = (options: RecordedOptions, callback?: Callback) => unknown
type Plugin = Record<string, Method>

interface Page {
  androidBridge?: object
  webkit?: object
  recordedPhone?: RecordedPhone
  Capacitor?: {
    PluginHeaders: { name: string }[]
    getPlatform?: () => string
    nativePromise?: unknown
    nativeCallback?: unknown
    convertFileSrc?: (address: string) => string
  }
}

export interface RecordedCall {
  /** Plug-in and method, such as "LocalNotifications.schedule". */
  name: string
  options: unknown
}

export interface RecordedPhoneSettings {
  platform?: 'ios' | 'android'
  /** What the vaults hold at first, by vault and item: `{ 'some-vault.item': value }`. */
  vault?: Record<string, unknown>
  /** What the app has left in the preferences. */
  kept?: Record<string, unknown>
}

export interface RecordedPhone {
  calls: RecordedCall[]
  /** The options of every call of one method, such as "LocalNotifications.schedule", in order. */
  callsOf<Result = Record<string, unknown>>(name: string): Result[]
  /** Replaces one method of a plug-in, such as "Camera.getPhoto"; its result or failure is the phone's answer. */
  answer(name: string, method: Method): void
  /** Plays an event of the phone, such as `play('App', 'appStateChange', { isActive: false })`. */
  play(plugin: string, event: string, data?: unknown): void
  /** Completes when the app listens to an event of the phone, which takes it a moment. */
  heard(plugin: string, event: string): Promise<void>
  /** Drops a plug-in from this phone, as in a build made without it. */
  without(plugin: string): void
  /** From here on the app runs in a browser again; see also `leavePhone`. */
  remove(): void
}

/**
 * Makes this page believe that it runs in the app on a phone: it stands in for the native half of the bridge,
 * below the real plug-ins, keeps what they store in memory and records every call. For tests only. All of it is
 * inside one function without outside names, so that it can also be sent into a real browser's page.
 */
export function playPhone(
  { platform = 'ios', vault = {}, kept = {} }: RecordedPhoneSettings = {},
  extraPlugins: Record<string, Plugin> = {},
): RecordedPhone {
  const calls: RecordedCall[] = []
  const listeners = new Map<string, { event: string; callback: Callback }>()
  const waiting: { event: string; resolve: () => void }[] = []
  const isHeard = (event: string) => [...listeners.values()].some((one) => one.event === event)
  const listen = (id: string, event: string, callback: Callback) => {
    listeners.set(id, { event, callback })
    for (const one of waiting) if (one.event === event) one.resolve()
  }
  let lastId = 0

  const failure = (message: string, code?: string) => Object.assign(new Error(message), { code })
  const granted = (...names: string[]) => Object.fromEntries(names.map((name) => [name, 'granted']))

  const preferences = new Map(Object.entries(kept).map(([key, value]) => [key, JSON.stringify(value)]))
  const secrets = new Map<string, string>()
  for (const [item, value] of Object.entries(vault))
    secrets.set(`capacitor-storage_${item}`, JSON.stringify(value))
  /** Files by path; a directory is an entry without text. */
  const files = new Map<string, string | null>()
  const under = (path: string) =>
    [...files.keys()].filter((known) => known === path || known.startsWith(`${path}/`))
  const makeParents = (path: string) => {
    const parts = path.split('/')
    for (let depth = 1; depth < parts.length; depth++) {
      const parent = parts.slice(0, depth).join('/')
      if (!files.has(parent)) files.set(parent, null)
    }
  }
  const known = (path: string) => {
    if (!files.has(path)) throw failure(`There is no ${path}`, 'OS-PLUG-FILE-0008')
    return files.get(path)
  }
  const position = {
    timestamp: 0,
    coords: {
      latitude: -33.8688,
      longitude: 151.2093,
      accuracy: 5,
      altitude: null,
      speed: null,
      heading: null,
    },
  }

  const plugins: Record<string, Plugin> = {
    App: {
      minimizeApp: () => undefined,
      getState: () => ({ isActive: true }),
    },
    Browser: { open: () => undefined, close: () => undefined },
    Camera: {
      checkPermissions: () => granted('camera', 'photos'),
      requestPermissions: () => granted('camera', 'photos'),
      getPhoto: () => {
        throw failure('User cancelled photos app')
      },
      pickImages: () => {
        throw failure('User cancelled photos app')
      },
    },
    Device: {
      getId: () => ({ identifier: 'recorded-phone' }),
      getInfo: () => ({ platform, operatingSystem: platform, osVersion: '18.1', model: 'Recorded' }),
    },
    Filesystem: {
      stat: ({ path }) => ({ type: known(path) === null ? 'directory' : 'file' }),
      readFile: ({ path }) => ({ data: known(path) }),
      writeFile: ({ path, data }) => {
        makeParents(path)
        files.set(path, data)
        return { uri: `file:///data/${path}` }
      },
      mkdir: ({ path }) => {
        if (files.has(path)) throw failure('Directory exists', 'OS-PLUG-FILE-0010')
        makeParents(path)
        files.set(path, null)
      },
      rmdir: ({ path }) => {
        known(path)
        for (const one of under(path)) files.delete(one)
      },
      copy: ({ from, to }) => {
        files.set(to, known(from) ?? null)
        return { uri: `file:///data/${to}` }
      },
      rename: ({ from, to }) => {
        known(from)
        for (const one of under(from)) {
          files.set(to + one.slice(from.length), files.get(one) ?? null)
          files.delete(one)
        }
      },
      readdir: ({ path }) => {
        known(path)
        return {
          files: under(path).flatMap((one) => (one === path ? [] : [{ name: one.slice(path.length + 1) }])),
        }
      },
      getUri: ({ path }) => ({ uri: `file:///data/${path}` }),
    },
    Geolocation: {
      checkPermissions: () => granted('location', 'coarseLocation'),
      requestPermissions: () => granted('location', 'coarseLocation'),
      getCurrentPosition: () => position,
      watchPosition: (_options, callback) => {
        const id = String(++lastId)
        listen(id, 'Geolocation.position', callback ?? (() => undefined))
        return id
      },
      clearWatch: ({ id }) => void listeners.delete(id),
    },
    Keyboard: { hide: () => undefined, show: () => undefined, setAccessoryBarVisible: () => undefined },
    LocalNotifications: {
      checkPermissions: () => granted('display'),
      requestPermissions: () => granted('display'),
      schedule: ({ notifications }) => ({ notifications }),
      cancel: () => undefined,
    },
    Network: { getStatus: () => ({ connected: true, connectionType: 'wifi' }) },
    Preferences: {
      get: ({ key }) => ({ value: preferences.get(key) ?? null }),
      set: ({ key, value }) => void preferences.set(key, value),
      remove: ({ key }) => void preferences.delete(key),
      keys: () => ({ keys: [...preferences.keys()] }),
      clear: () => preferences.clear(),
      migrate: () => ({ migrated: [], existing: [] }),
    },
    PushNotifications: {
      requestPermissions: () => granted('receive'),
      checkPermissions: () => granted('receive'),
      register: () => undefined,
    },
    SecureStorage: {
      internalGetItem: ({ prefixedKey }) => ({ data: secrets.get(prefixedKey) ?? null }),
      internalSetItem: ({ prefixedKey, data }) => void secrets.set(prefixedKey, data),
      internalRemoveItem: ({ prefixedKey }) => ({ success: secrets.delete(prefixedKey) }),
      internalGetPrefixedKeys: ({ prefix }) => ({
        keys: [...secrets.keys()].filter((key) => key.startsWith(prefix)),
      }),
    },
    SplashScreen: { hide: () => undefined },
    StatusBar: {
      getInfo: () => ({ visible: true, style: 'DEFAULT' }),
      setBackgroundColor: () => undefined,
      setStyle: () => undefined,
    },
    ...extraPlugins,
  }

  /** Method names in the form in which a phone announces them to the page. */
  const header = (name: string) => ({
    name,
    methods: [
      ...Object.keys(plugins[name]!).map((method) => ({
        name: method,
        rtype: method === 'watchPosition' ? 'callback' : 'promise',
      })),
      { name: 'addListener', rtype: 'callback' },
      { name: 'removeListener', rtype: 'callback' },
    ],
  })

  const call = async (
    plugin: string,
    method: string,
    options: RecordedOptions,
    callback: Callback = () => undefined,
  ) => {
    const name = `${plugin}.${method}`
    if (method === 'addListener') {
      const id = String(++lastId)
      listen(id, `${plugin}.${options.eventName}`, callback)
      return id
    }
    if (method === 'removeListener') return void listeners.delete(options.callbackId)
    calls.push({ name, options })
    const known = plugins[plugin]?.[method]
    if (!known) throw failure(`${name} is not part of this phone`, 'UNIMPLEMENTED')
    return known(options ?? ({} as RecordedOptions), callback)
  }

  const page = globalThis as unknown as Page
  page.androidBridge = platform === 'android' ? {} : undefined
  page.webkit = platform === 'ios' ? { messageHandlers: { bridge: {} } } : undefined
  const bridge = (page.Capacitor ??= { PluginHeaders: [] })
  // The plug-ins' scripts put their own in its place, which looks at the two names above.
  bridge.getPlatform ??= () => (page.androidBridge ? 'android' : page.webkit ? 'ios' : 'web')
  bridge.PluginHeaders = Object.keys(plugins).map(header)
  bridge.nativePromise = call
  bridge.nativeCallback = call
  bridge.convertFileSrc = (address: string) => address.replace('file://', '/_capacitor_file_')

  const phone: RecordedPhone = {
    calls,
    callsOf: <Result>(name: string) =>
      calls.filter((one) => one.name === name).map((one) => one.options as Result),
    answer: (name, method) => {
      const [plugin = '', its = ''] = name.split('.')
      plugins[plugin] = { ...plugins[plugin], [its]: method }
    },
    play: (plugin, event, data) => {
      for (const one of listeners.values()) if (one.event === `${plugin}.${event}`) one.callback(data)
    },
    heard: (plugin, event) =>
      new Promise((resolve) => {
        if (isHeard(`${plugin}.${event}`)) resolve()
        else waiting.push({ event: `${plugin}.${event}`, resolve })
      }),
    without: (plugin) => {
      bridge.PluginHeaders = bridge.PluginHeaders.filter((one) => one.name !== plugin)
    },
    remove: () => {
      listeners.clear()
      page.androidBridge = page.webkit = undefined
      bridge.PluginHeaders = []
    },
  }
  page.recordedPhone = phone
  return phone
}

/** After a test: the app runs in a browser again, if it ran on a phone. */
export const leavePhone = (): void => (globalThis as unknown as Page).recordedPhone?.remove()
