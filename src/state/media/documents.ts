import { RouteStore } from '../navigation/RouteStore'
import { openExternal } from '#/device/browser'
import { getDevicePlatform } from '#/device/platform'
import { storageService } from '#/offline/storageService'
import { settings } from '#/util/settings'
import { showPicture } from './showPicture'

const MAPS = settings.VITE_MAPS_URL || 'https://www.google.com/maps'

/** Shows kinds of documents that a browser can't; without one they open as they are. */
const DOCUMENT_VIEWER = settings.VITE_DOCUMENT_VIEWER_URL

const pictureExtensions = new Set(['jpg', 'jpeg', 'png', 'gif', 'webp'])

const PDF_ADDRESS = 'pdf_viewer_url'

export const setPdfViewerUrl = (address: string) => storageService.setItem(PDF_ADDRESS, address)
export const getPdfViewerUrl = () => storageService.getItem(PDF_ADDRESS)

/** Shows the document in the app's own viewer, over the current screen. */
async function openPdf(address: string): Promise<void> {
  await setPdfViewerUrl(address)
  RouteStore.pushModal('/pdf')
}

const withoutQuery = (address: string) => address.split('?')[0] ?? ''

export function fileExtension(address: string): string {
  return (withoutQuery(address).split('.').at(-1) ?? '').toLowerCase()
}

/** The name of the file behind a signed address; an address without a query is given back whole. */
export function fileNameFromUrl(address: string): string {
  const name = address.includes('?') ? withoutQuery(address).split('/').at(-1) : ''
  if (!name) return address
  try {
    return decodeURIComponent(name)
  } catch {
    return name
  }
}

export async function openDocument(address: string): Promise<void> {
  // No system browser takes a data address.
  if (address.startsWith('data:image/')) return showPicture(address)
  const extension = fileExtension(address)
  if (extension === 'pdf') return openPdf(address)
  if (pictureExtensions.has(extension) || !DOCUMENT_VIEWER) openExternal(address)
  else openExternal(`${DOCUMENT_VIEWER}?url=${encodeURIComponent(address).replaceAll("'", '%27')}`)
}

/** Driving directions in the phone's maps, or on the web. */
export function openDirections(latitude: number, longitude: number): void {
  const point = `${latitude},${longitude}`
  const addresses = {
    iOS: `${MAPS.replace(/^https?:/, 'maps:')}?daddr=${point}`,
    Android: `${MAPS}?daddr=${point}`,
    Web: `${MAPS}/dir/?api=1&destination=${point}`,
  }
  openExternal(addresses[getDevicePlatform()])
}
