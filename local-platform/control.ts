import type { Failure } from './failures'
import { readJson, type Service } from './http'
import type { Platform } from './platform'

/** What `Platform` offers a test, by HTTP. */
export function controlService(platform: Platform): Service {
  return (call) => {
    const done = { status: 204 }
    switch (`${call.method} ${call.path}`) {
      case 'POST /reset':
        platform.reset()
        return done
      case 'POST /failures':
        platform.fail(readJson<Failure>(call))
        return done
      case 'DELETE /failures':
        platform.recover()
        return done
      case 'PUT /settings': {
        const { tenantId, name, value } = readJson<{ tenantId: string; name: string; value: string }>(call)
        platform.setSetting(tenantId, name, value)
        return done
      }
      case 'PUT /flags': {
        const { name, on, tenantId } = readJson<{ name: string; on: boolean; tenantId?: string }>(call)
        platform.setFlag(name, on, tenantId)
        return done
      }
      case 'GET /requests':
        return { body: platform.arrived(call.url.searchParams.get('of') ?? undefined) }
      default:
        return undefined
    }
  }
}
