import { appInDevelopment, builtApp } from './app-files'
import { listen, type LocalPlatform } from './server'

export interface PlatformOptions {
  /** 0 takes any free port. */
  port: number
  /** The folder of a built app; without it the app is served from its sources. */
  builtAppFolder?: string
}

export function startPlatform({ port, builtAppFolder }: PlatformOptions): Promise<LocalPlatform> {
  return listen(port, async (server) => [
    builtAppFolder ? builtApp(builtAppFolder) : await appInDevelopment(server),
  ])
}
