import { readFileSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import config from '../playwright.config'

const [width, height, scale] = [640, 480, 8]

/** The code as it is seen in the middle of a grey wall. */
async function frame(text: string): Promise<Buffer> {
  const { symbol } = await writeBarcode(text, { format: 'QRCode' })
  const luma = Buffer.alloc(width * height, 150)
  const [left, top] = [(width - symbol.width * scale) >> 1, (height - symbol.height * scale) >> 1]
  for (let y = 0; y < symbol.height * scale; y++)
    for (let x = 0; x < symbol.width * scale; x++)
      luma[(top + y) * width + left + x] =
        symbol.data[Math.floor(y / scale) * symbol.width + Math.floor(x / scale)]!
  const colours = Buffer.alloc((width * height) / 2, 128)
  return Buffer.concat([Buffer.from('FRAME\n'), luma, colours])
}

/** A browser whose camera sees these codes one after the other, each for so many seconds, over and over. */
export async function cameraSees(texts: readonly string[], seconds = 1) {
  const writer = createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm')
  prepareZXingModule({ overrides: { wasmBinary: readFileSync(writer).buffer as ArrayBuffer } })
  const frames = (await Promise.all(texts.map(frame))).flatMap((one) => Array<Buffer>(seconds * 5).fill(one))
  const file = join(tmpdir(), `qr-${process.pid}-${texts.length}.y4m`)
  const head = Buffer.from(`YUV4MPEG2 W${width} H${height} F5:1 Ip A1:1 C420jpeg\n`)
  writeFileSync(file, Buffer.concat([head, ...frames]))

  const { launchOptions } = config.use!
  const args = [
    ...launchOptions!.args!,
    '--use-fake-device-for-media-stream',
    '--use-fake-ui-for-media-stream',
    `--use-file-for-fake-video-capture=${file}`,
  ]
  return { launchOptions: { ...launchOptions, args } }
}
