import type { Unsubscribe } from './subscription'
import { wait } from '#/util/wait'

export interface QrListeners {
  onRead: (text: string) => void
  /** No camera, or no leave to use it. */
  onError?: (error: unknown) => void
}

/** Wide enough for a code that fills a third of the picture; more only takes longer. */
const WIDTH = 800

/** Shows the camera in the video and reads the QR codes in front of it until stopped, one look every `delay` ms. */
export function readQrCodes(
  video: HTMLVideoElement,
  { onRead, onError }: QrListeners,
  delay = 300,
): Unsubscribe {
  let isReading = true
  let stream: MediaStream | undefined
  const stop = () => {
    isReading = false
    stream?.getTracks().forEach((track) => track.stop())
  }

  const run = async () => {
    const camera = navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } })
    const [decode] = await Promise.all([loadDecoder(), camera.then((its) => void (stream = its))])
    // Stopped while the user was asked.
    if (!isReading) return stop()
    video.srcObject = stream ?? null
    video.playsInline = true
    await video.play()
    const canvas = document.createElement('canvas')
    const context = canvas.getContext('2d', { willReadFrequently: true })
    while (isReading && context) {
      if (video.videoWidth > 0) {
        canvas.width = Math.min(WIDTH, video.videoWidth)
        canvas.height = Math.round((video.videoHeight * canvas.width) / video.videoWidth)
        context.drawImage(video, 0, 0, canvas.width, canvas.height)
        const text = await decode(context.getImageData(0, 0, canvas.width, canvas.height))
        if (isReading && text) onRead(text)
      }
      await wait(delay)
    }
  }
  run().catch((error: unknown) => {
    stop()
    onError?.(error)
  })
  return stop
}

/** The decoder and its binary come with the app, not from the network, and only when a code is to be read. */
async function loadDecoder(): Promise<(image: ImageData) => Promise<string | undefined>> {
  const [{ prepareZXingModule, readBarcodes }, { default: binary }] = await Promise.all([
    import('zxing-wasm/reader'),
    import('zxing-wasm/reader/zxing_reader.wasm?url'),
  ])
  prepareZXingModule({ overrides: { locateFile: () => binary } })
  return async (image) => {
    const [code] = await readBarcodes(image, { formats: ['QRCode'], maxNumberOfSymbols: 1 })
    return code?.text
  }
}
