import type { ServiceTokenPayload } from '#/app/stores/AppStore'

/** Checks the service token, renews it near its end; nothing when there is none to work with. */
export async function validateJwt(_force = false): Promise<ServiceTokenPayload | undefined> {
  throw new Error('Not wired yet')
}
