import { appInDevelopment, builtApp } from './app-files'
import { controlService } from './control'
import { dashboardApi } from './dashboard'
import { mount } from './mount'
import { Platform } from './platform'
import { listen } from './server'

export interface PlatformOptions {
  /** 0 takes any free port. */
  port: number
  /** The folder of a built app; without it the app is served from its sources, unless it is `false`. */
  builtAppFolder?: string | false
}

export interface RunningPlatform extends Platform {
  close(): Promise<void>
}

export async function startPlatform({ port, builtAppFolder }: PlatformOptions): Promise<RunningPlatform> {
  let platform!: Platform
  const { close } = await listen(port, async (server, origin) => {
    platform = new Platform(origin)
    const services = mount(platform, {
      '/services/*/dashboard': dashboardApi(platform),
      '/control': controlService(platform),
    })
    if (builtAppFolder === false) return [services]
    return [services, builtAppFolder ? builtApp(builtAppFolder) : await appInDevelopment(server)]
  })
  return Object.assign(platform, { close })
}
