/*
 * Opens a PDF once on mounting and draws one page at a time on a canvas. `usePdfFile` reports the
 * address, the progress and then the file or a failure; `usePage` draws again whenever the file,
 * the page number or the zoom step changes. Both tie their work to an abort signal that fires on
 * cleanup, so late results of an abandoned document or page are dropped. The component keeps only
 * the number and the zoom, and derives the spinner and the notice from what the hooks report.
 */
import { IonSpinner } from '@ionic/react'
import { useEffect, useRef, useState } from 'react'
import { openExternal } from '#/device/browser'
import { t } from '#/foundation/texts/translator'
import { getPdfViewerUrl } from '#/state/media'
import { AppBar } from '../classic/AppBar'
import { EmptyStateNotice } from '../classic/EmptyStateNotice'
import { Icon } from '../classic/Icon'
import { classNames } from '../kit/classNames'
import { PinchZoom } from '../PinchZoom'
import { drawPage, openPdfFile, type PdfFile, type Progress } from './pdfFile'
import './PdfViewer.css'

/** Shows the document whose address was stored last, page by page. */
export function PdfViewer({ onBack }: { onBack: () => void }) {
  const { address, file, hasFailed, progress } = usePdfFile()
  // Stays within 1 and `numPages`, because the arrow at either end is disabled.
  const [number, setNumber] = useState(1)
  // Holds a power of two, not the raw scale: 1.3 gives 2, and 2.5 and 3.9 both give 4, so pinching
  // between those two draws nothing anew.
  const [zoom, setZoom] = useState(1)
  const { canvas, tried } = usePage(file, number, zoom)
  // True until the page asked for has been tried, with or without success. Going from page 1 to 2
  // leaves `tried.number` at 1, hence the spinner. A new zoom keeps the number, so the coarser
  // drawing stays in view until the sharper one replaces it.
  const isLoading = !hasFailed && tried?.number !== number
  // The canvas is only hidden then, not removed, since `usePage` needs it for the next page.
  const isBroken = !isLoading && (hasFailed || !tried?.isDrawn)

  return (
    <div className="pdf-viewer">
      <AppBar
        title={t('pdfView.title')}
        onBack={onBack}
        secondaryAction={{ icon: 'externalLink', onClick: () => address && openExternal(address) }}
      />
      <div className="pdf-viewer-body">
        <PinchZoom
          className={classNames('pdf-viewer-pages', isBroken && 'hidden')}
          onZoom={(scale) => setZoom(zoomStep(scale))}
        >
          <canvas ref={canvas} id="pdf-viewer" />
        </PinchZoom>
        {isLoading && (
          <div className="pdf-viewer-loading">
            <IonSpinner name="crescent" color="primary" />
            {!file && progress && <div>{progressText(progress)}</div>}
          </div>
        )}
        {isBroken && (
          <div className="pdf-viewer-notice">
            <EmptyStateNotice icon="pdf" primaryText={t('pdfView.failed')} />
          </div>
        )}
        {file && file.numPages > 1 && (
          <>
            <Arrow to="previous" isDisabled={number === 1} onClick={() => setNumber(number - 1)} />
            <Arrow to="next" isDisabled={number === file.numPages} onClick={() => setNumber(number + 1)} />
          </>
        )}
      </div>
    </div>
  )
}

interface ArrowProps {
  to: 'previous' | 'next'
  isDisabled: boolean
  onClick: () => void
}

function Arrow({ to, isDisabled, onClick }: ArrowProps) {
  return (
    <button
      type="button"
      className={`pdf-viewer-arrow ${to}`}
      aria-label={to}
      disabled={isDisabled}
      onClick={onClick}
    >
      <Icon name={to === 'next' ? 'rightArrow' : 'leftArrow'} />
    </button>
  )
}

/** Pages are drawn anew only when they are looked at twice as near. */
const zoomStep = (scale: number) => (scale <= 1 ? 1 : 2 ** Math.ceil(Math.log2(scale)))

/** "12 / 50 MB" */
function progressText({ loaded, total }: Progress): string {
  const megabytes = (bytes: number) => Math.round(bytes / 1_000_000)
  // `total` is 0 while the size is unknown, and then only the loaded part is shown.
  return total ? `${megabytes(loaded)} / ${megabytes(total)} MB` : `${megabytes(loaded)} MB`
}

interface Opened {
  address?: string
  file?: PdfFile
  hasFailed?: boolean
  progress?: Progress
}

function usePdfFile(): Opened {
  const [opened, setOpened] = useState<Opened>({})
  useEffect(() => {
    const leaving = new AbortController()
    const { signal } = leaving
    const add = (more: Opened) => {
      // Merges into the latest state, so the file doesn't wipe out the address that came before
      // it.
      if (!signal.aborted) setOpened((known) => ({ ...known, ...more }))
    }
    const open = async () => {
      const address = await getPdfViewerUrl()
      if (!address) throw new Error('No document was chosen')
      // Stored before the file is opened, so the external link works during loading and also when
      // opening fails.
      add({ address })
      add({ file: await openPdfFile(address, signal, (progress) => add({ progress })) })
    }
    open().catch((error: unknown) => {
      // Leaving makes the opening itself reject, which is no failure to report.
      if (signal.aborted) return
      console.error('[gt]: Unable to open the document:', error)
      add({ hasFailed: true })
    })
    return () => leaving.abort()
  }, [])
  return opened
}

/** Keeps the canvas at the page; tells which one was tried last. */
function usePage(file: PdfFile | undefined, number: number, zoom: number) {
  const canvas = useRef<HTMLCanvasElement>(null)
  // The number is kept with the outcome so that a result for an earlier page isn't taken for the
  // current one.
  const [tried, setTried] = useState<{ number: number; isDrawn: boolean }>()

  useEffect(() => {
    if (!file) return
    const turning = new AbortController()
    const { signal } = turning
    const draw = async () => {
      try {
        await drawPage(file, number, canvas.current!, zoom, signal)
        if (!signal.aborted) setTried({ number, isDrawn: true })
      } catch (error) {
        if (signal.aborted) return
        console.error('[gt]: Unable to show the page:', error)
        setTried({ number, isDrawn: false })
      }
    }
    void draw()
    // Runs before the next page or zoom is drawn and cancels a drawing still under way, so a slow
    // page 2 can't land on top of page 3.
    return () => turning.abort()
  }, [file, number, zoom])

  return { canvas, tried }
}
