import { build } from 'vite'
import { test as base } from './app'
import type { device as Device } from './devicePage'

declare global {
  /** What `devicePage.ts` puts on the page. */
  var device: typeof Device
}

/** `open` gives a bare page with the phone's abilities on it. */
export const test = base.extend<{ open: () => Promise<void> }, { script: string }>({
  script: [
    async ({}, serve) => {
      const built = await build({
        logLevel: 'error',
        build: {
          write: false,
          assetsInlineLimit: Infinity,
          rolldownOptions: { input: 'journeys/devicePage.ts', output: { codeSplitting: false } },
        },
      })
      const [output] = [built].flat()
      if (!output || !('output' in output)) throw new Error('Nothing was built')
      await serve(output.output[0].code)
    },
    { scope: 'worker' },
  ],
  open: ({ page, script }, serve) =>
    serve(async () => {
      await page.route('**/bare', (route) => route.fulfill({ contentType: 'text/html', body: '<body>' }))
      await page.goto('/bare')
      await page.addScriptTag({ content: script, type: 'module' })
      await page.waitForFunction('device')
    }),
})
export { expect } from './app'
