import { isNative } from './platform'

const load = () => import('@capacitor/preferences')

/** The phone's own store for small texts. A browser has none: there it is always empty and takes nothing. */
export const preferences = {
  async get(key: string): Promise<string | null> {
    if (!isNative()) return null
    const { Preferences } = await load()
    return (await Preferences.get({ key })).value
  },

  async set(key: string, value: string): Promise<void> {
    if (!isNative()) throw new Error('There are no preferences outside a phone')
    const { Preferences } = await load()
    await Preferences.set({ key, value })
  },

  async remove(key: string): Promise<void> {
    if (!isNative()) return
    const { Preferences } = await load()
    await Preferences.remove({ key })
  },

  async keys(): Promise<string[]> {
    if (!isNative()) return []
    const { Preferences } = await load()
    return (await Preferences.keys()).keys
  },

  /** Takes over what the app's former native layer left on the phone. */
  async takeOverOld(): Promise<void> {
    if (!isNative()) return
    const { Preferences } = await load()
    await Preferences.migrate()
  },
}
