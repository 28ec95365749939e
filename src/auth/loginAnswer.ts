import type { SessionUser } from '#/state/stores/SessionUser'
import { tokenText } from '#/util/jwt'
import { id, idText, record } from '#/util/parsers'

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

const answer = record({
  data: record<LoginAnswer>({
    token: tokenText,
    user: record<LoginAnswer['user']>({ customer_id: idText, user_id: id }),
  }),
})

/** Nothing when it signs nobody in: a page of somebody in between may come in its place. */
export const readLoginAnswer = (body: unknown): LoginAnswer | undefined => answer(body)?.data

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
