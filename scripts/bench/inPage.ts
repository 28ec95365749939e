import { type BrowserContext, type BrowserContextOptions, chromium, type Page } from '@playwright/test'
import { build } from 'vite'
import { startPlatform, type RunningPlatform } from '../../local-platform'

/** Builds a module of the app, with its styles, as it ships. */
async function bundle(input: string): Promise<{ script: string; styles: string }> {
  const built = await build({
    logLevel: 'error',
    build: {
      write: false,
      assetsInlineLimit: Infinity,
      rolldownOptions: { input, output: { codeSplitting: false } },
    },
  })
  const [output] = [built].flat()
  if (!output || !('output' in output)) throw new Error('Nothing was built')
  const [{ code }, ...others] = output.output
  const styles = others.flatMap((file) =>
    file.type === 'asset' && file.fileName.endsWith('.css') ? String(file.source) : [],
  )
  return { script: code, styles: styles.join('\n') }
}

/** A page on a device of its own, or on one that has others. */
export interface Device {
  page: Page
  /** Opens the page, also a second time on the same device, and runs the module on it. */
  open(): Promise<void>
  openTab(): Promise<Device>
}

export interface Bench extends Device {
  platform: RunningPlatform
  openDevice(options?: BrowserContextOptions): Promise<Device>
}

/** Runs a part of the app alone on a page, against a platform of its own. */
export async function measureInPage<Result>(
  input: string,
  measure: (bench: Bench) => Promise<Result>,
  { takesWriteKeys = true } = {},
): Promise<Result> {
  process.env.VITE_LOCAL_IDEMPOTENCY_KEY = takesWriteKeys ? 'yes' : 'no'
  const { script, styles } = await bundle(input)
  const platform = await startPlatform({ port: 0, builtAppFolder: false })
  platform.takesWriteKeys = takesWriteKeys
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
  async function openTab(context: BrowserContext): Promise<Device> {
    const page = await context.newPage()
    page.on('pageerror', (error) => console.error(error))
    await page.route('**/bare', (route) => route.fulfill({ contentType: 'text/html', body: '<body>' }))
    return {
      page,
      async open() {
        await page.goto('/bare')
        if (styles) await page.addStyleTag({ content: styles })
        await page.addScriptTag({ content: script, type: 'module' })
        await page.waitForFunction('globalThis.bench')
      },
      openTab: () => openTab(context),
    }
  }
  const openDevice = async (options?: BrowserContextOptions) =>
    openTab(await browser.newContext({ baseURL: platform.origin, ...options }))
  try {
    return await measure({ ...(await openDevice()), platform, openDevice })
  } finally {
    await browser.close()
    await platform.close()
  }
}
