/*
 * Shows the PDF viewer; going back pops the modal.
 */
import { PdfViewer } from '#/components/pdf/PdfViewer'
import { RouteStore } from '#/state/navigation/RouteStore'

export function PdfViewerScreen() {
  return <PdfViewer onBack={RouteStore.popModal} />
}
