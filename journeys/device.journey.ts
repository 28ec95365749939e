/*
 * Tries out the phone's abilities one by one in a browser, through the global `device` of a bare
 * page. `open` loads that page, so it comes before any use of `device`. Callbacks given to
 * `page.evaluate` run inside the page: values reach them as arguments, and they hand back plain
 * data instead of blobs or images. Where a call opens a file picker or a tab, the wait for it is
 * started together with the call, because the event would otherwise be missed.
 */
import type { Page } from '@playwright/test'
import { playPhone } from '../src/testing/recording'
import { expect, test } from './barePage'
import { pictureFile } from './pictureFile'

// One worker for all: each has to build the page first.
test.describe.configure({ mode: 'default' })

/**
 * The width becomes the file's name, so 3024 gives "3024.png" and the results can be told apart.
 */
const picture = (width: number, height: number) => pictureFile(`${width}.png`, width, height)

/**
 * Kept as bytes, to be compared with what the storage holds after an upload.
 */
const png300 = picture(300, 200).buffer

/** Answers the next file picker with these files: to be called before it opens. */
async function choose(page: Page, files: ReturnType<typeof picture>[]) {
  // The chooser is handed back so that a caller can ask whether it allowed several files.
  const chooser = await page.waitForEvent('filechooser')
  await chooser.setFiles(files)
  return chooser
}

test('photos and files come from the browser’s own pickers', async ({ page, open }) => {
  await open()
  // `choose` stands first and so listens before the picker opens. Awaiting `pickPhotos` alone
  // would hang, since nobody would answer the picker.
  const [chooser, photos] = await Promise.all([
    choose(page, [picture(3024, 2000), picture(300, 200)]),
    page.evaluate(async () => {
      const { files } = await device.pickPhotos({ source: 'library', multiple: true })
      return Promise.all(
        files.map(async ({ name, blob, dataUrl }) => {
          // Decoding the blob measures the picture itself, and fails if its bytes are no image.
          const { width, height } = await createImageBitmap(blob)
          // Fifteen characters are just enough for "data:image/jpeg"; for a PNG they reach to the
          // semicolon.
          return { name, type: blob.type, width, height, kind: dataUrl.slice(0, 15) }
        }),
      )
    }),
  ])
  expect(chooser.isMultiple()).toBe(true)
  // The large picture comes back at half its size, 3024 by 2000 as 1512 by 1000, and as a JPEG
  // although it keeps its name. The small one keeps its size and type.
  expect(photos).toEqual([
    { name: '3024.png', type: 'image/jpeg', width: 1512, height: 1000, kind: 'data:image/jpeg' },
    { name: '300.png', type: 'image/png', width: 300, height: 200, kind: 'data:image/png;' },
  ])

  const document = { name: 'plan.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') }
  const [, picked] = await Promise.all([
    choose(page, [document]),
    page.evaluate(async () => {
      const files = await device.chooseFiles({ accept: '.pdf' })
      return files.map(({ name, type, size }) => [name, type, size])
    }),
  ])
  // The size is the four bytes of "%PDF".
  expect(picked).toEqual([['plan.pdf', 'application/pdf', 4]])
})

test('two pictures become one, the second below the first', async ({ page, open }) => {
  await open()
  const [first, second] = [picture(300, 200), picture(200, 100)].map(
    ({ buffer }) => `data:image/png;base64,${buffer.toString('base64')}`,
  )
  const size = await page.evaluate(
    async ([one, other]) => {
      const image = new Image()
      image.src = await device.mergeImagesVertically({ url: one! }, { url: other! })
      // Without this the image could still report a width and height of 0.
      await image.decode()
      return [image.width, image.height, image.src.slice(0, 15)]
    },
    [first, second],
  )
  // As wide as the wider picture. The heights add up to 200 + 100 = 300, and the merged picture is
  // 20 higher than that.
  expect(size).toEqual([300, 320, 'data:image/jpeg'])
})

test('a picked picture goes to the storage, or fails', async ({ page, open, platform }) => {
  await open()
  // Takes the picture the whole way: picked, turned from its data URL into a blob again, then
  // sent. A failure comes back as its message, so both outcomes can be compared as strings.
  const upload = async (url: string, path: string) => {
    const [, outcome] = await Promise.all([
      choose(page, [picture(300, 200)]),
      page.evaluate(
        async (signed) => {
          const { files } = await device.pickPhotos({ source: 'library' })
          // As it comes back from a draft.
          const blob = await device.fetchFileBlob(files[0]!.dataUrl)
          // The target is passed as a function that yields it; here it yields one that was made
          // beforehand.
          return device
            .uploadFile(async () => signed, { filename: 'a.png', blob })
            .catch((error: Error) => error.message)
        },
        { url, path },
      ),
    ])
    return outcome
  }
  const { url, path } = platform.storage.upload('ridgeline/pictures', 'a.png')
  expect(await upload(url, path)).toBe(path)
  const stored = await page.request.get(platform.storage.address(path))
  // Type and bytes are both compared, so the way through the data URL must not have changed the
  // picture.
  expect([stored.headers()['content-type'], await stored.body()]).toEqual(['image/png', png300])
  // One letter more makes the address differ from the one that was given out, and the storage
  // refuses it.
  expect(await upload(`${url}x`, path)).toBe('Unable to upload to S3')
})

test('pictures and directions open beside the app', async ({ page, open, platform, context }) => {
  await open()
  // Set on the context and not on the page, because the map opens in a tab of its own. The answer
  // given here keeps the test off the network.
  await context.route('https://www.google.com/**', (route) => route.fulfill({ body: 'maps' }))
  const opened = async (work: () => Promise<void>) => {
    const [tab] = await Promise.all([context.waitForEvent('page'), work()])
    // A new tab can still be at about:blank when its event arrives, so its address is read only
    // once it is a web address.
    await tab.waitForURL(/^http/)
    return tab.url()
  }
  const address = platform.storage.address('demo/sites/gate.png')
  expect(await opened(() => page.evaluate((url) => device.openDocument(url), address))).toBe(address)
  const maps = await opened(() => page.evaluate(() => device.openDirections(-27.47, 153.02)))
  expect(maps).toContain('destination=-27.47,153.02')
})

test('the position is the browser’s, once the user allows it', async ({ page, context, open }) => {
  await open()
  await context.setGeolocation({ latitude: -27.47, longitude: 153.02 })
  // No permission has been granted at this point; a known position alone is not enough. The reason
  // is read inside the page, so a plain string comes out.
  const refused = await page.evaluate(() =>
    device.currentPosition({ timeout: 2000 }).catch((error: { reason: string }) => error.reason),
  )
  expect(refused).toBe('denied')
  await context.grantPermissions(['geolocation'])
  const [permission, now] = await page.evaluate(async () => [
    await device.locationPermission(),
    await device.currentPosition(),
  ])
  expect([permission, now]).toMatchObject(['granted', { coords: { latitude: -27.47, longitude: 153.02 } }])

  // Not awaited yet: the promise can only settle after the position changes below, so awaiting it
  // here would wait for ever.
  const moved = page.evaluate(
    () =>
      new Promise((resolve) => {
        const stop = device.watchPosition({}, ({ coords }) => {
          // The watch may first report the old place, at -27.47, which must not end it.
          if (coords.latitude !== -30) return
          stop()
          // `structuredClone` throws on what can't be copied, so the coordinates have to be plain
          // data as well as right.
          resolve(structuredClone(coords).longitude)
        })
      }),
  )
  await context.setGeolocation({ latitude: -30, longitude: 150 })
  expect(await moved).toBe(150)
})

test('the app’s page can play a phone, down to its plug-ins', async ({ page, open }) => {
  // Registered before `open`, because an init script runs ahead of the page's own scripts and has
  // no effect on a page that is already loaded.
  await page.addInitScript(playPhone, { platform: 'android' as const })
  await open()
  const seen = await page.evaluate(async () => {
    await device.secureVault('vault').setValue('key', { secret: 1 })
    await device.files().writeText('Forms/1/a.txt', 'A')
    // The values are read back through new calls to `secureVault` and `files`. The last entry
    // shows that neither of them was put into `localStorage`.
    return [
      device.getDevicePlatform(),
      await device.secureVault('vault').getValue('key'),
      await device.files().readText('Forms/1/a.txt'),
      localStorage.length,
    ]
  })
  expect(seen).toEqual(['Android', { secret: 1 }, 'A', 0])
})
