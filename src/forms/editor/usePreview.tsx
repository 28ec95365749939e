import { useRef, useState, type ReactNode } from 'react'
import { FullScreenDialog } from '#/components/classic/FullScreenDialog'
import { PdfViewer } from '#/components/pdf/PdfViewer'
import type { Form } from '#/data/queryapi/records'
import { previewFormResult } from '#/data/queryapi/writes/formDocuments'
import { fileExtension, openDocument, setPdfViewerUrl } from '#/state/media'
import type { FormEditing } from './FormEditing'

/** As long as the address of a document is good for at least. */
const GOOD_FOR_MS = 60_000

interface Preview {
  address: string
  madeAt: number
}

/** The document that the server makes of the answers, over the form. */
export function usePreview(editing: FormEditing, { merge_template }: Form) {
  const [isOpen, setIsOpen] = useState(false)
  const last = useRef<Preview>(undefined)

  const make = async (): Promise<string | undefined> => {
    const { current: made } = last
    if (made && Date.now() - made.madeAt < GOOD_FOR_MS) return made.address
    // The server makes it of what it has.
    const address = (await editing.save()) ? await previewFormResult(editing.savedId) : undefined
    last.current = address ? { address, madeAt: Date.now() } : undefined
    return address
  }
  const show = async () => {
    const address = await make()
    if (!address) return
    if (!merge_template?.is_pdf_export && fileExtension(address) !== 'pdf') return openDocument(address)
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
    last.current = undefined
  }
  return { show, forget, viewer }
}
