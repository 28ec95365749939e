import { isNative } from '#/device/platform'
import { secureVault } from '#/device/vault'

const vault = secureVault('remembered-login-vault')
const KEY = 'rememberedPassword'

/** The password that the user asked a phone to remember; a browser remembers none. */
export const rememberedPassword = {
  get: async (): Promise<string | null> => (isNative() ? vault.getValue<string>(KEY) : null),
  set: async (password: string): Promise<void> => {
    if (isNative()) await vault.setValue(KEY, password)
  },
  remove: async (): Promise<void> => {
    if (isNative()) await vault.removeValue(KEY)
  },
}
