import { decodeAccessToken } from './accessToken'
import { deviceVault } from './deviceVault'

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
  mfaMethods: unknown[]
  /** The user picked another language: the next access token must carry it. */
  languagePreferenceChanged: boolean
}

const KEY = 'authenticationData'

const isAuthenticationData = (value: unknown): value is AuthenticationData =>
  typeof (value as AuthenticationData | null)?.accessToken === 'string'

export class AuthenticationVaultClass {
  private authenticationData: AuthenticationData | null = null
  private readonly vault = deviceVault('authentication-vault')

  initialise(): Promise<AuthenticationData | null> {
    return this.restoreAuthenticationData()
  }

  makeAuthenticationData(login: LoginResult, mfaMethods: unknown[]): AuthenticationData {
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

  async storeLoginAuthenticationData(login: LoginResult, mfaMethods: unknown[]): Promise<AuthenticationData> {
    const data = this.makeAuthenticationData(login, mfaMethods)
    await this.storeAuthenticationData(data)
    return data
  }

  async storeAuthenticationData(data: AuthenticationData): Promise<void> {
    this.authenticationData = data
    await this.setValue(KEY, data)
  }

  async restoreAuthenticationData(): Promise<AuthenticationData | null> {
    const stored = await this.getValue(KEY)
    this.authenticationData = isAuthenticationData(stored) ? stored : null
    return this.authenticationData
  }

  getAuthenticationData(): AuthenticationData | null {
    return this.authenticationData
  }

  async clearAuthenticationData(): Promise<void> {
    this.authenticationData = null
    await this.setValue(KEY, null)
  }

  setValue(key: string, value: unknown): Promise<void> {
    return this.vault.setValue(key, value)
  }

  getValue(key: string): Promise<unknown> {
    return this.vault.getValue(key)
  }
}

export const AuthenticationVault = new AuthenticationVaultClass()
