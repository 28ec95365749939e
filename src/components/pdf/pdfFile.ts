import type { PDFDocumentProxy } from 'pdfjs-dist'

type Library = typeof import('pdfjs-dist')

/** What a document may leave to its reader: the fonts that every reader has, and the decoders of scans. */
const parts = import.meta.glob<string>(
  [
    '/node_modules/pdfjs-dist/standard_fonts/*.{pfb,ttf}',
    '/node_modules/pdfjs-dist/wasm/{jbig2,openjpeg}.wasm',
  ],
  { query: '?url', import: 'default', eager: true },
)

class PartsOfTheApp {
  async fetch({ filename }: { filename: string }): Promise<Uint8Array> {
    const address = Object.entries(parts).find(([path]) => path.endsWith(`/${filename}`))?.[1]
    if (!address) throw new Error(`${filename} does not come with the app`)
    const answer = await fetch(address)
    if (!answer.ok) throw new Error(`${filename} could not be read`)
    return new Uint8Array(await answer.arrayBuffer())
  }
}

let library: Promise<Library> | undefined

/** Comes with the app, but only when a document is to be shown. */
function loadLibrary(): Promise<Library> {
  library ??= importLibrary().catch((error: unknown) => {
    library = undefined
    throw error
  })
  return library
}

async function importLibrary(): Promise<Library> {
  const [pdf, { default: worker }] = await Promise.all([
    // The other build needs a newer browser than the app does.
    import('pdfjs-dist/legacy/build/pdf.mjs') as Promise<Library>,
    import('pdfjs-dist/legacy/build/pdf.worker.min.mjs?worker&url'),
  ])
  pdf.GlobalWorkerOptions.workerSrc = worker
  return pdf
}

export type PdfFile = PDFDocumentProxy

/** In bytes; the whole is 0 while nobody has told it. */
export interface Progress {
  loaded: number
  total: number
}

/**
 * Opens the document behind an address. Where the storage gives parts of a file, the first page is there long before
 * the last; the rest follows while nothing else is asked for. Ended by the signal, with all that it has begun.
 */
export async function openPdfFile(
  address: string,
  signal: AbortSignal,
  onProgress: (progress: Progress) => void,
): Promise<PdfFile> {
  const { getDocument } = await loadLibrary()
  signal.throwIfAborted()
  const opening = getDocument({
    url: address,
    disableStream: true,
    isEvalSupported: false,
    BinaryDataFactory: PartsOfTheApp,
  })
  opening.onProgress = onProgress
  signal.addEventListener('abort', () => void opening.destroy())
  return opening.promise
}

/** What the memory of a cheap phone has room for. */
const mostPixels = 8_000_000

/**
 * Puts a page, counted from 1, in the place of what the canvas shows, once it is drawn. `zoom` times as large it is
 * still sharp.
 */
export async function drawPage(
  file: PdfFile,
  number: number,
  canvas: HTMLCanvasElement,
  zoom: number,
  signal: AbortSignal,
): Promise<void> {
  const page = await file.getPage(number)
  signal.throwIfAborted()
  const { width, height } = page.getViewport({ scale: 1 })
  const wanted = (canvas.clientWidth * devicePixelRatio * zoom) / width
  const viewport = page.getViewport({ scale: Math.min(wanted, Math.sqrt(mostPixels / (width * height))) })
  // A canvas of its own: no two pages are ever drawn over each other.
  const sheet = document.createElement('canvas')
  sheet.width = Math.floor(viewport.width)
  sheet.height = Math.floor(viewport.height)
  const drawing = page.render({ canvas: sheet, viewport })
  signal.addEventListener('abort', () => drawing.cancel())
  await drawing.promise
  signal.throwIfAborted()
  canvas.width = sheet.width
  canvas.height = sheet.height
  canvas.getContext('2d')?.drawImage(sheet, 0, 0)
  // Some browsers keep its memory as long as it has a size.
  sheet.width = sheet.height = 0
  page.cleanup()
}
