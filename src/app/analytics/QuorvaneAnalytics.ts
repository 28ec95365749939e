export type EventProperties = Readonly<Record<string, unknown>>

export interface IdentityTraits {
  clientId: string
  userId: number | string
  firstName: string
  lastName: string
  email: string | null
  userType: string
  username: string
  modules: readonly (string | number)[]
  appVersion: string
  company: { id: string; plan: string; name: string }
  tenantCreatedDate?: string
}
