import { test as base } from '@playwright/test'
import { startPlatform } from '../local-platform/index'
import type { LocalPlatform } from '../local-platform/server'

/** Each worker plays against a platform of its own, which serves the built app as well. */
export const test = base.extend<object, { platform: LocalPlatform }>({
  platform: [
    async ({}, serve) => {
      const platform = await startPlatform({ port: 0, builtAppFolder: 'dist' })
      await serve(platform)
      await platform.close()
    },
    { scope: 'worker' },
  ],
  baseURL: ({ platform }, serve) => serve(platform.origin),
})
export { expect } from '@playwright/test'
