import type { SessionUser } from '#/state/stores/SessionUser'

/** What the auth API answers to "/login", "/refresh" and "/sso". */
export interface LoginAnswer {
  token: string
  user: {
    customer_id: string
    login_id: string
    user_id: number | string
    username: string
    email: string | null
    first_name?: string | null
    last_name?: string | null
    is_project_supervisor: number | boolean
    is_role_supervisor: number | boolean
    tenant_added_at: number | null
  }
}

export function toSessionUser(user: LoginAnswer['user']): SessionUser {
  return {
    tenant_id: user.customer_id,
    user_id: Number(user.user_id),
    username: user.username,
    email: user.email,
    is_project_supervisor: Number(user.is_project_supervisor),
    is_role_supervisor: Number(user.is_role_supervisor),
    fullName: [user.first_name, user.last_name].filter(Boolean).join(' '),
    tenant_added_at: user.tenant_added_at,
    login_id: user.customer_id,
  }
}
