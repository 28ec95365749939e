import { expect, test } from './barePage'
import { cameraSees } from './qrFilm'

const TEXT = '{"action":"scan_asset","payload":{"id":42}}'

test.use(await cameraSees([TEXT]))

test('a QR code in front of the camera is read until the reading is stopped', async ({ page, open }) => {
  await open()
  const seen = await page.evaluate(
    () =>
      new Promise<[string[], boolean]>((resolve, reject) => {
        const video = document.createElement('video')
        document.body.append(video)
        const texts: string[] = []
        const stop = device.readQrCodes(video, {
          onRead: (text) => {
            texts.push(text)
            if (texts.length < 2) return
            stop()
            setTimeout(() => resolve([texts, (video.srcObject as MediaStream).active]), 700)
          },
          onError: reject,
        })
      }),
  )
  expect(seen).toEqual([[TEXT, TEXT], false])
})
