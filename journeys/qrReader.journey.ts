import { readFileSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import config from '../playwright.config'
import { expect, test } from './barePage'

const TEXT = '{"action":"scan_asset","payload":{"id":42}}'

/** A film of one frame, in which the code is seen in the middle of a grey wall. */
async function film(text: string): Promise<string> {
  const wasmBinary = readFileSync(
    createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm'),
  )
  prepareZXingModule({ overrides: { wasmBinary: wasmBinary.buffer as ArrayBuffer } })
  const { symbol } = await writeBarcode(text, { format: 'QRCode' })
  const [width, height, scale] = [640, 480, 8]
  const luma = Buffer.alloc(width * height, 150)
  const [left, top] = [(width - symbol.width * scale) >> 1, (height - symbol.height * scale) >> 1]
  for (let y = 0; y < symbol.height * scale; y++)
    for (let x = 0; x < symbol.width * scale; x++)
      luma[(top + y) * width + left + x] =
        symbol.data[Math.floor(y / scale) * symbol.width + Math.floor(x / scale)]!
  const file = join(tmpdir(), `qr-${process.pid}.y4m`)
  const colours = Buffer.alloc((width * height) / 2, 128)
  const head = Buffer.from(`YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420jpeg\nFRAME\n`)
  writeFileSync(file, Buffer.concat([head, luma, colours]))
  return file
}

const { launchOptions } = config.use!
test.use({
  launchOptions: {
    ...launchOptions,
    args: [
      ...launchOptions!.args!,
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      `--use-file-for-fake-video-capture=${await film(TEXT)}`,
    ],
  },
})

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
