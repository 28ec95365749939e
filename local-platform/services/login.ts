/*
 * Answers POST requests that prove who is asking by a password, an earlier service token or a
 * sign-on that the platform authenticates. Whichever way is taken, it yields a tenant's user, and
 * `loginAnswer` turns that user into a fresh token and a profile. Failed proof leaves as a thrown
 * `Refusal`, so no token is issued; other methods and paths give undefined.
 */
import { readJson, Refusal, type Answer, type Region, type Service } from '../http'
import type { TenantUser } from '../people'
import type { Platform } from '../platform'

/** How long after its end a service token still gets a new one: a phone may lie in a locker for days. */
const REFRESHABLE_SECONDS = 30 * 24 * 60 * 60

/** The auth API: a password, an older token or a single sign-on link against a service token of the region. */
export function loginService(platform: Platform): Service {
  return async (call): Promise<Answer | undefined> => {
    const { region } = call
    if (call.method !== 'POST') return undefined
    switch (call.path) {
      case '/login':
        return loginAnswer(platform, checkPassword(platform, region, readJson(call)))
      case '/refresh': {
        const { token } = readJson(call)
        if (typeof token !== 'string') throw new Refusal(400, 'A token is expected')
        // The third argument lets a token through that ended up to 2,592,000 seconds ago. The
        // region is still checked.
        const { user } = await platform.tokens.check(token, region, REFRESHABLE_SECONDS)
        return loginAnswer(platform, user)
      }
      case '/sso':
        return loginAnswer(platform, (await platform.authenticate(call)).user)
      default:
        return undefined
    }
  }
}

function checkPassword(platform: Platform, region: Region, input: Record<string, unknown>): TenantUser {
  const { login_id, username, password } = input
  const tenant = platform.people.tenant(String(login_id), region)
  // Each lookup runs only if the one before found something, so an unknown tenant ends as a
  // missing user.
  const user = tenant && platform.people.userNamed(tenant.id, String(username))
  const account = user && platform.people.account(user.accountId ?? '')
  // An unknown tenant, an unknown name and a wrong password get the same answer, which doesn't
  // tell which of them was wrong.
  if (!user || !account || account.password !== password)
    throw new Refusal(401, 'Your Client ID, username or password is incorrect')
  // Comes after the password check, so only someone who knows the password learns that the account
  // is inactive.
  if (!tenant.isActive || !user.isActive) throw new Refusal(403, 'This account is no longer active')
  return user
}

/**
 * The tenant's id goes out twice, as `customer_id` and `login_id`, and the supervisor booleans go
 * out as 0 or 1.
 */
async function loginAnswer(platform: Platform, user: TenantUser): Promise<Answer> {
  return {
    body: {
      data: {
        token: await platform.issueToken(user),
        user: {
          customer_id: user.tenantId,
          login_id: user.tenantId,
          user_id: user.userId,
          username: user.username,
          email: user.email,
          first_name: user.firstName,
          last_name: user.lastName,
          is_project_supervisor: Number(user.isProjectSupervisor),
          is_role_supervisor: Number(user.isRoleSupervisor),
          tenant_added_at: user.addedAt,
        },
      },
    },
  }
}
