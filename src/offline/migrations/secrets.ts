import { isNative } from '#/device/platform'
import { preferences } from '#/device/preferences'
import { rememberedPassword } from '../rememberedPassword'
import { storageService } from '../storageService'

/** Where earlier versions kept the remembered password. */
export const OLD_PASSWORD_KEY = 'happydays'

/** Moves a password, kept as the JSON text of its base64 text, into the phone's vault. A browser drops it. */
export async function takeOverPassword(stored: string): Promise<void> {
  if (!isNative()) return
  try {
    await rememberedPassword.set(atob(JSON.parse(stored)))
  } catch (error) {
    if (error instanceof SyntaxError || error instanceof DOMException)
      console.error('[gt]: The remembered password could not be read')
    else throw error
  }
}

/** Earlier versions left secrets where every app with access to the phone's files could read them. */
export async function moveSecretsToVault(): Promise<void> {
  if (!isNative()) {
    if (await storageService.getItem(OLD_PASSWORD_KEY)) await storageService.removeItem(OLD_PASSWORD_KEY)
    return
  }
  const password = await preferences.get(OLD_PASSWORD_KEY)
  if (password) {
    await takeOverPassword(password)
    await preferences.remove(OLD_PASSWORD_KEY)
  }
  const token = await preferences.get('jwt')
  if (token) {
    if (!(await storageService.getItem('jwt')))
      await storageService.setItem('jwt', token.startsWith('"') ? JSON.parse(token) : token)
    await preferences.remove('jwt')
  }
}
