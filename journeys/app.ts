import { test as base } from '@playwright/test'
import { startPlatform, type RunningPlatform } from '../local-platform/index'

/** `BUILT_APP=/tmp/mine` plays a build of one's own, made with `vite build --outDir /tmp/mine`. */
export const builtAppFolder = process.env.BUILT_APP ?? 'dist'

/** Each worker plays against a platform of its own, which serves the built app as well; each test has a new day. */
export const test = base.extend<{ newDay: void }, { platform: RunningPlatform }>({
  platform: [
    async ({}, serve) => {
      const platform = await startPlatform({ port: 0, builtAppFolder })
      await serve(platform)
      await platform.close()
    },
    { scope: 'worker' },
  ],
  newDay: [
    async ({ platform, timezoneId }, serve) => {
      platform.reset()
      platform.world.timeZone = timezoneId!
      await serve()
    },
    { auto: true },
  ],
  baseURL: ({ platform }, serve) => serve(platform.origin),
})
export { expect } from '@playwright/test'
