import type { Region } from '../http'

export type LoginType = 'PASSWORD' | 'GOOGLE' | 'APPLE' | 'OPENID_CONNECT' | 'PASSWORDLESS'

/** Someone who can sign in, perhaps to several tenants. */
export interface Account {
  id: string
  fullName: string
  email: string
  password: string
  preferredLanguages: string[]
  twoFactorMethods: { id: string; method: string }[]
}

export interface Tenant {
  /** Also the Client ID that people type. */
  id: string
  region: Region
  name: string
  isActive: boolean
  mfaRequired: boolean
  /** Hours are booked against codes of the projects. */
  codesItsWork: boolean
  loginTypeEnforced: LoginType | null
  /** Platform settings by name, as texts. */
  settings: Record<string, string>
  flags: Record<string, boolean>
}

/** A person inside one tenant: a worker, with or without an account. */
export interface TenantUser {
  tenantId: string
  /** The database id in the tenant: `user_id`, `workerId`. */
  userId: number
  accountId: string | null
  /** What the older login asks for. */
  username: string
  firstName: string
  lastName: string
  email: string
  phone: string
  isProjectSupervisor: boolean
  isRoleSupervisor: boolean
  isActive: boolean
  /** Epoch seconds. */
  addedAt: number
  modules: string[]
  /** A path in the object storage. */
  picture: string | null
  personal: Personal
}

/** What people keep up to date themselves. */
export interface Personal {
  employeeId: string
  dateOfBirth: string | null
  /** The number of a student in vocational training. */
  usi: string | null
  street: string
  suburb: string
  state: string
  postcode: string
  emergencyName: string
  emergencyPhone: string
}

export const fullName = ({ firstName, lastName }: Pick<TenantUser, 'firstName' | 'lastName'>) =>
  `${firstName} ${lastName}`
