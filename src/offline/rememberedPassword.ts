import { isNative } from '#/device/platform'
import { storageService } from './storageService'

const KEY = 'rememberedPassword'

/** The password that the user asked a phone to remember; a browser remembers none. */
export const rememberedPassword = {
  get: async (): Promise<string | null> => (isNative() ? storageService.getItem(KEY) : null),
  set: async (password: string): Promise<void> => {
    if (isNative()) await storageService.setItem(KEY, password)
  },
  remove: async (): Promise<void> => {
    if (isNative()) await storageService.removeItem(KEY)
  },
}
