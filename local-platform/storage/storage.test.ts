// @vitest-environment node
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startPlatform, type RunningPlatform } from '../index'

/**
 * Shared by the tests below, so what one of them sets, such as the lifetime of -1, carries into
 * those that follow unless something resets it.
 */
let platform: RunningPlatform

beforeAll(async () => {
  platform = await startPlatform({ port: 0, builtAppFolder: false })
})
afterAll(() => platform.close())

const put = (url: string, body: string) =>
  fetch(url, { method: 'PUT', body: new Blob([body], { type: 'image/jpeg' }) })

test('an upload is read back at an address of its own', async () => {
  const { url, path } = platform.storage.upload('notes', 'a photo/1.jpg')
  expect((await put(url, 'bytes')).status).toBe(200)
  const read = await fetch(platform.storage.address(path))
  expect([await read.text(), read.headers.get('content-type')]).toEqual(['bytes', 'image/jpeg'])
  // A GET of the upload address is refused: reading goes through the address made from `path`.
  expect((await fetch(url)).status).toBe(403)
})

test('a part of a file is given where only that is asked for', async () => {
  const { url, path } = platform.storage.upload('notes', 'text.txt')
  await put(url, 'some bytes')
  const ask = (range: string) => fetch(platform.storage.address(path), { headers: { Range: range } })
  const middle = await ask('bytes=5-7')
  // Both ends of a range count from 0 and are included: places 5, 6 and 7 of "some bytes" are
  // "byt", out of 10.
  expect([middle.status, await middle.text(), middle.headers.get('content-range')]).toEqual([
    206,
    'byt',
    'bytes 5-7/10',
  ])
  // An end beyond the file is cut to its last byte, but a start at 10 lies just past the last
  // place, 9, and is refused.
  expect([await (await ask('bytes=5-99')).text(), (await ask('bytes=10-')).status]).toEqual(['bytes', 416])
})

test('refuses what is forged, expired or switched to fail', async () => {
  const { url } = platform.storage.upload('notes', 'photo.jpg')
  // Only the folder in the address changes, so the signature no longer fits it.
  expect((await put(url.replace('notes', 'other'), 'x')).status).toBe(403)

  platform.lifetimes.signedAddress = -1
  // With a lifetime below zero an address has run out as soon as it is made. The `url` from above
  // was made earlier and still works below.
  expect((await put(platform.storage.upload('notes', 'photo.jpg').url, 'x')).status).toBe(403)

  platform.fail({ path: '/storage/', method: 'PUT', status: 503, times: 1 })
  // The failure is used up by the first PUT, so the second reaches the storage. They must run one
  // after the other.
  expect([(await put(url, 'x')).status, (await put(url, 'x')).status]).toEqual([503, 200])
})

test('a page of another origin may write', async () => {
  const { url } = platform.storage.upload('notes', 'photo.jpg')
  const asked = await fetch(url, { method: 'OPTIONS', headers: { Origin: 'capacitor://localhost' } })
  expect(asked.headers.get('access-control-allow-origin')).toBe('capacitor://localhost')
  expect(asked.headers.get('access-control-allow-methods')).toContain('PUT')
})

test('demo documents are real', async () => {
  platform.reset()
  const bytes = await (await fetch(platform.storage.address('demo/Site plan.pdf'))).arrayBuffer()
  const document = await getDocument({ data: new Uint8Array(bytes), verbosity: 0 }).promise
  const { items } = await (await document.getPage(1)).getTextContent()
  expect([document.numPages, items[0]]).toMatchObject([2, { str: 'Site plan' }])
})
