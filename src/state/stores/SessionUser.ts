/** The signed-in user of the current tenant, as it is kept on the device. */
export interface SessionUser {
  tenant_id: string
  /** The worker's database id; a number once the session stands. */
  user_id: number
  username: string
  email: string | null
  fullName: string | null
  is_project_supervisor: number
  is_role_supervisor: number
  /** Epoch seconds at which the user joined the tenant. */
  tenant_added_at: number | null
  login_id: string | null
  /** A link signed them in, and the identity server knows nothing of it. */
  isByLink?: boolean
}
