import { appInDevelopment, builtApp, type AppFiles } from './app-files'
import { commandApi } from './command'
import { controlService } from './control'
import { dashboardApi } from './dashboard'
import { identityServer } from './identity'
import { userApi } from './identity/userApi'
import { mount, overRoad } from './mount'
import { type OtherHosts, Platform } from './platform'
import { queryApi } from './query'
import { listen } from './server'
import { flagService } from './services/flags'
import { loginService } from './services/login'
import { outboxService } from './services/outbox'
import { tenantService } from './services/tenants'
import { viewerService } from './services/viewer'
import { weatherService } from './services/weather'
import { tileService } from './storage'

export interface PlatformOptions {
  /** 0 takes any free port. */
  port: number
  /** The folder of a built app; without it the app is served from its sources, unless it is `false`. */
  builtAppFolder?: string | false
  otherHosts?: OtherHosts
}

export interface RunningPlatform extends Platform {
  close(): Promise<void>
}

export async function startPlatform({
  port,
  builtAppFolder,
  otherHosts,
}: PlatformOptions): Promise<RunningPlatform> {
  let platform!: Platform
  let app: AppFiles | undefined
  const server = await listen(port, async (httpServer, origin) => {
    platform = await Platform.make(origin, otherHosts)
    const services = mount(platform, {
      '/services/*/login': loginService(platform),
      '/services/*/command': commandApi(platform),
      '/services/*/query': queryApi(platform),
      '/services/*/dashboard/auth': tenantService(platform),
      '/services/*/dashboard': dashboardApi(platform),
      '/identity/api/user': userApi(platform),
      '/flags': flagService(platform),
      '/storage': (call) => platform.storage.service(call),
      '/weather': weatherService,
      '/tiles': tileService,
      '/model-viewer': viewerService,
      '/outbox': outboxService(platform),
      '/control': controlService(platform),
    })
    const backEnd = [services, overRoad(platform, '/identity/', identityServer(platform))]
    if (builtAppFolder === false) return backEnd
    app = builtAppFolder ? builtApp(builtAppFolder) : await appInDevelopment(httpServer)
    return [...backEnd, app.handler]
  })
  return Object.assign(platform, {
    close: async () => {
      await app?.close?.()
      await server.close()
    },
  })
}
