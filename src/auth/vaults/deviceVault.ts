import { isNative } from '#/device/platform'
import { secureVault } from '#/device/vault'
import { storageService } from '#/offline/storageService'

export interface DeviceVault {
  /** The item, or null when there is none. */
  getValue<Value>(key: string): Promise<Value | null>
  setValue(key: string, value: unknown): Promise<void>
}

/** On a phone its secure vault; a browser has none, there the items lie in the app's storage under their own keys. */
export function deviceVault(vaultKey: string): DeviceVault {
  const vault = secureVault(vaultKey)
  return {
    getValue: <Value>(key: string) =>
      isNative() ? vault.getValue<Value>(key) : storageService.getItem<Value>(key),
    setValue: (key, value) => (isNative() ? vault.setValue(key, value) : storageService.setItem(key, value)),
  }
}
