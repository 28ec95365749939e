import { isNative } from './platform'

/** Items of the phone's keychain, grouped by vault. */
export interface SecureVault {
  /** The item, or null when there is none or it can't be read. */
  getValue<T>(key: string): Promise<T | null>
  setValue(key: string, value: unknown): Promise<void>
  removeValue(key: string): Promise<void>
}

/** No browser has a secure vault: there every call fails, so that no secret lands in the clear by mistake. */
export function secureVault(vaultKey: string): SecureVault {
  const itemKey = (key: string) => `${vaultKey}.${key}`
  const load = async () => {
    if (!isNative()) throw new Error('There is no secure vault outside a phone')
    return import('@aparajita/capacitor-secure-storage')
  }
  return {
    async getValue<T>(key: string) {
      const { SecureStorage } = await load()
      const text = await SecureStorage.getItem(itemKey(key))
      if (!text) return null
      try {
        return JSON.parse(text) as T
      } catch {
        console.error(`Unable to parse item ${key} of the vault`)
        return null
      }
    },
    async setValue(key, value) {
      const { SecureStorage } = await load()
      await SecureStorage.setItem(itemKey(key), JSON.stringify(value ?? null))
    },
    async removeValue(key) {
      const { SecureStorage } = await load()
      await SecureStorage.removeItem(itemKey(key))
    },
  }
}
