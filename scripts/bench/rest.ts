import { chromium, type CDPSession, type Page } from '@playwright/test'
import { build } from 'vite'
import { signInAs } from '../../journeys/signIn'
import { startPlatform } from '../../local-platform'
import type { Figure } from './figure'

const OUTPUT = '.cache/bench/app'
const IDLE_MS = 60_000
const SIGN_INS = 10
/** As many until the browser has compiled what they call, and keeps that once. */
const FIRST_SIGN_INS = 5
/** What comes after the first screen has its time. */
const SETTLED_MS = 15_000

/** What the app takes while nobody does anything, and what it keeps of those who have left. */
export async function measure(): Promise<Figure[]> {
  await build({ logLevel: 'error', build: { outDir: OUTPUT } })
  const platform = await startPlatform({ port: 0, builtAppFolder: OUTPUT })
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
  try {
    const context = await browser.newContext({
      baseURL: platform.origin,
      viewport: { width: 390, height: 844 },
      hasTouch: true,
    })
    const page = await context.newPage()
    const wholeBrowser = await browser.newBrowserCDPSession()
    const idleMinute = async () => {
      const before = await processorSeconds(wholeBrowser)
      await page.waitForTimeout(IDLE_MS)
      return (await processorSeconds(wholeBrowser)) - before
    }
    // The browser has work of its own, most of it as it starts.
    await page.waitForTimeout(SETTLED_MS)
    const withoutApp = await idleMinute()
    await page.goto('/')
    const stay = async () => {
      await signInAs(page, 'Mia Torres')
      await page.locator('.allocation-card-body').first().waitFor()
    }
    await stay()
    await page.waitForTimeout(SETTLED_MS)
    const idle = (await idleMinute()) - withoutApp

    await leave(page)
    const signIns = async (times: number) => {
      for (let time = 0; time < times; time++) {
        await stay()
        await leave(page)
      }
      return megabytes(memory)
    }
    const memory = await context.newCDPSession(page)
    const first = await signIns(FIRST_SIGN_INS)
    const last = await signIns(SIGN_INS)
    return [
      { name: 'processor time of an idle minute on My Day', value: idle, limit: 1, unit: ' s' },
      {
        name: `memory that ${SIGN_INS} sign-ins leave`,
        value: last - first,
        limit: 3,
        unit: ' MB',
      },
    ]
  } finally {
    await browser.close()
    await platform.close()
  }
}

/** Of all the browser's processes: some draw for the page. */
async function processorSeconds(session: CDPSession): Promise<number> {
  const { processInfo } = await session.send('SystemInfo.getProcessInfo')
  return processInfo.reduce((sum, { cpuTime }) => sum + cpuTime, 0)
}

async function megabytes(session: CDPSession): Promise<number> {
  await session.send('HeapProfiler.collectGarbage')
  const { usedSize } = await session.send('Runtime.getHeapUsage')
  return usedSize / 1e6
}

async function leave(page: Page): Promise<void> {
  await page.locator('.user-avatar').first().click()
  await page.getByRole('button', { name: 'Log Out' }).click()
  await page.getByRole('button', { name: 'Login', exact: true }).waitFor()
}
