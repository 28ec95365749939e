import type { Page } from '@playwright/test'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { makePdf } from '../local-platform/storage/pdf'
import { expect, test } from './app'
import { keep } from './deviceStorage'
import { signIn } from './signIn'

/** Opens the viewer on an address, as a tap on a document does. */
async function show(page: Page, address: string) {
  await page.goto('/flags')
  await keep(page, { pdf_viewer_url: address })
  await signIn(page, 'mia', { path: '/#/pdf' })
}

const type = 'application/pdf'
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const sheet = (page: Page) => page.locator('#pdf-viewer')
const spinner = (page: Page) => page.locator('.pdf-viewer ion-spinner')
const picture = (page: Page) => sheet(page).evaluate((canvas: HTMLCanvasElement) => canvas.toDataURL())

async function leave(page: Page) {
  await button(page, 'goBack').click()
  await expect(page.getByText('PDF Viewer')).toBeHidden()
  expect(new URL(page.url()).hash).not.toContain('pdf')
}

test('a document is read page by page, and as large as the eyes need it', async ({ page, platform }) => {
  await show(page, platform.storage.address('demo/Site plan.pdf'))
  await expect(button(page, 'next')).toBeEnabled()
  await expect(button(page, 'previous')).toBeDisabled()
  await expect(spinner(page)).toBeHidden()
  const first = await picture(page)
  await button(page, 'next').click()
  await expect(button(page, 'next')).toBeDisabled()
  await expect(spinner(page)).toBeHidden()
  expect(await picture(page)).not.toBe(first)
  // Back and forth faster than a page can be drawn.
  await sheet(page).evaluate(async () => {
    const tap = (name: string) => document.querySelector<HTMLElement>(`[aria-label=${name}]`)!.click()
    for (const name of ['previous', 'next', 'previous']) {
      tap(name)
      await new Promise((resolve) => setTimeout(resolve))
    }
  })
  await expect.poll(() => picture(page)).toBe(first)

  const { width } = (await sheet(page).boundingBox())!
  const touch = await page.context().newCDPSession(page)
  const fingers = (type: string, ...places: number[]) =>
    touch.send('Input.dispatchTouchEvent', {
      type: type as 'touchStart',
      touchPoints: places.map((y, id) => ({ x: 195, y, id })),
    })
  await fingers('touchStart', 300, 400)
  for (const away of [20, 40, 60, 80, 100]) await fingers('touchMove', 300 - away / 2, 400 + away / 2)
  await fingers('touchEnd')
  await expect.poll(async () => (await sheet(page).boundingBox())!.width / width).toBeCloseTo(2, 1)
  await leave(page)
})

test('what can’t be shown is said, and the way back is open', async ({ page, platform }) => {
  platform.storage.put('broken.pdf', { type, bytes: Buffer.from('<html>Not a document</html>') })
  for (const path of ['broken.pdf', 'gone.pdf']) {
    await show(page, platform.storage.address(path))
    await expect(page.getByText('Failed to load PDF')).toBeVisible()
    await expect(spinner(page)).toBeHidden()
    await leave(page)
  }
})

test('the first of 200 pages is there before the rest has come', async ({ page, platform }) => {
  const titles = Array.from({ length: 200 }, (_, at) => `Page ${at + 1}`)
  platform.storage.put('manual.pdf', { type, bytes: makePdf(titles, 250_000) })
  let asked = 0
  // Of 50 MB no more than one comes.
  await page.route('**/storage/manual.pdf*', (route) => (++asked > 16 ? undefined : route.continue()))
  await show(page, platform.storage.address('manual.pdf'))
  await expect(button(page, 'next')).toBeEnabled()
  await expect(spinner(page)).toBeHidden()
  await leave(page)
})

test('a large document that comes whole tells how far it is, and can be left', async ({ page, platform }) => {
  // A storage that gives no parts, behind a weak signal.
  let isLeft = false
  const slow = createServer((_, answer) => {
    answer.writeHead(200, { 'Content-Type': type, 'Content-Length': 50_000_000 })
    answer.write(Buffer.alloc(12_000_000))
    answer.on('close', () => (isLeft = true))
  })
  await new Promise<void>((resolve) => slow.listen(0, '127.0.0.1', resolve))
  const url = `http://127.0.0.1:${(slow.address() as AddressInfo).port}/`
  await page.route('**/storage/manual.pdf*', (route) => route.continue({ url }))
  await show(page, platform.storage.address('manual.pdf'))
  await expect(page.getByText('12 / 50 MB')).toBeVisible()
  await leave(page)
  await expect.poll(() => isLeft).toBe(true)
  slow.close()
})
