import { useRef, useState, type ReactNode } from 'react'
import { FullScreenDialog } from '#/components/classic/FullScreenDialog'
import { PdfViewer } from '#/components/pdf/PdfViewer'
import { fileExtension, openDocument, setPdfViewerUrl } from '#/state/media'

/** As long as the address of a document is good for at least. */
const GOOD_FOR_MS = 60_000

interface Preview {
  address: string
  madeAt: number
}

export interface PreviewOptions {
  /** Has the server make the document and gives its address; nothing when there is none. */
  make: () => Promise<string | undefined>
  /** It is one to look at here, whatever its address says. */
  isPdf?: boolean | null
}

/** The document that the server makes of the answers, over the form. */
export function usePreview({ make, isPdf }: PreviewOptions) {
  const [isOpen, setIsOpen] = useState(false)
  const cachedPreview = useRef<Preview>(undefined)

  const find = async (): Promise<string | undefined> => {
    const { current: made } = cachedPreview
    if (made && Date.now() - made.madeAt < GOOD_FOR_MS) return made.address
    const address = await make()
    cachedPreview.current = address ? { address, madeAt: Date.now() } : undefined
    return address
  }
  const show = async () => {
    const address = await find()
    if (!address) return
    if (!isPdf && fileExtension(address) !== 'pdf') return openDocument(address)
    await setPdfViewerUrl(address)
    setIsOpen(true)
  }
  const close = () => setIsOpen(false)
  const viewer: ReactNode = (
    <FullScreenDialog isOpen={isOpen} onClose={close}>
      <PdfViewer onBack={close} />
    </FullScreenDialog>
  )
  /** For each change of the answers. */
  const forget = () => {
    cachedPreview.current = undefined
  }
  return { show, forget, viewer }
}
