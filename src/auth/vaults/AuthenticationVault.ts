import { inThisSession } from '#/state/session'
import type { Language } from '#/foundation/language/Language'
import { storageService } from '#/offline/storageService'
import type { StorageKey, StoredValue } from '#/offline/storageKeys'
import { decodeAccessToken } from './accessToken'

/** What the identity client gave at login or refresh, kept whole: it needs the rest to refresh and to log out. */
export interface LoginResult {
  accessToken: string
  refreshToken?: string
  idToken?: string
  userid?: string
}

export interface AuthenticationData extends LoginResult {
  /** How the user logged in, and whether with a second factor; a refresh does not change them. */
  loginAuthenticationType?: string
  loginHasMFAEnabled?: boolean
  /** Absent until the identity server has told them. */
  mfaMethods?: unknown[]
  /** The user picked another language: the next access token must carry it. */
  languagePreferenceChanged: boolean
  /** That language, until the identity server has heard of it. */
  unsentLanguage?: Language | null
}

const KEY = 'authenticationData'

export class AuthenticationVaultClass {
  private authenticationData: AuthenticationData | null = null

  initialise(): Promise<AuthenticationData | null> {
    return this.restoreAuthenticationData()
  }

  makeAuthenticationData(login: LoginResult, mfaMethods?: unknown[]): AuthenticationData {
    if (!login.accessToken) throw new Error('Access token is missing from login auth result')
    const { authenticationType, hasMFAEnabled } = decodeAccessToken(login.accessToken)
    return {
      ...login,
      loginAuthenticationType: authenticationType,
      loginHasMFAEnabled: hasMFAEnabled,
      mfaMethods,
      languagePreferenceChanged: false,
    }
  }

  async storeLoginAuthenticationData(
    login: LoginResult,
    mfaMethods?: unknown[],
  ): Promise<AuthenticationData> {
    const data = this.makeAuthenticationData(login, mfaMethods)
    await this.storeAuthenticationData(data)
    return data
  }

  async storeAuthenticationData(data: AuthenticationData): Promise<void> {
    this.authenticationData = data
    await this.setValue(KEY, data)
  }

  async restoreAuthenticationData(): Promise<AuthenticationData | null> {
    const here = inThisSession()
    this.authenticationData = (await here(this.getValue(KEY))) as AuthenticationData | null
    return this.authenticationData
  }

  getAuthenticationData(): AuthenticationData | null {
    return this.authenticationData
  }

  async clearAuthenticationData(): Promise<void> {
    this.authenticationData = null
    await this.setValue(KEY, null)
  }

  setValue(key: StorageKey, value: unknown): Promise<void> {
    return storageService.setItem(key, value)
  }

  getValue<Key extends StorageKey>(key: Key): Promise<StoredValue<Key> | null> {
    return storageService.getItem(key)
  }
}

export const AuthenticationVault = new AuthenticationVaultClass()
