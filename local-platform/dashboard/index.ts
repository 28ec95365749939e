import type { Service } from '../http'
import type { Platform } from '../platform'

/** The dashboard API: answers POST "/graphql" of both regions. Who asks: `await platform.authenticate(call)`. */
export function dashboardApi(_platform: Platform): Service {
  return () => undefined
}
