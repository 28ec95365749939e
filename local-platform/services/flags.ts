import type { Service } from '../http'
import type { Platform } from '../platform'

/**
 * GET "/flags?tenantId=…&username=…" gives `{ flags: { app_bar: true, … } }` for whoever asks. Without a tenant, or with
 * one that nobody knows, those that hold for everyone.
 */
export function flagService(platform: Platform): Service {
  return ({ method, path, url }) => {
    if (method !== 'GET' || path !== '/') return undefined
    const tenant = platform.people.tenant(url.searchParams.get('tenantId') ?? '')
    return { body: { flags: { ...platform.people.flags, ...tenant?.flags } } }
  }
}
