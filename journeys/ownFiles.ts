import type { BrowserContext } from '@playwright/test'

const OWN_FILE = /^\/(assets\/.+|[\w-]+\.\w+)?$/

/** A phone has the app's files itself: they come from the folder of a build, also without a connection. */
export async function filesFromTheDevice(context: BrowserContext, folder: string) {
  await context.route(
    ({ pathname }) => OWN_FILE.test(pathname),
    (route) => {
      const { pathname } = new URL(route.request().url())
      return route.fulfill({ path: `${folder}${pathname === '/' ? '/index.html' : pathname}` })
    },
  )
}
