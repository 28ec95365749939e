import { askServer } from '#/device/askServer'
import { t } from '#/foundation/texts/translator'
import { inThisSession } from '#/state/session'
import { noteSentFile } from '#/util/fileAt'
import type { ApiResult } from '../clients/ApiResult'

/** Where to send a file, and the name under which the app then knows it. */
export interface SignedAddress {
  url: string
  path: string
}

export interface FileToUpload {
  filename: string
  blob: Blob
}

/** Asks the server for a signed address; nothing when there is none. */
export type Sign = (file: FileToUpload) => Promise<SignedAddress | null | undefined>

/**
 * Sends a file to object storage and gives its path there; fails unless the storage has taken it, and when the user has
 * gone meanwhile: the record that would name it is theirs.
 */
export async function uploadFile(sign: Sign, file: FileToUpload): Promise<string> {
  const here = inThisSession()
  const address = await here(sign(file))
  if (!address?.url) throw new Error(t('error.s3Upload'))
  const sent = await here(uploadToSignedUrl(address.url, file.blob))
  if (!sent.success) throw new Error(String(sent.error))
  noteSentFile(address.path)
  return address.path
}

type UploadResult =
  | Omit<Extract<ApiResult<true>, { success: true }>, 'error'>
  | { success: false; status: number | null; error: string; body: null }

/** Time enough for a photo on a weak signal. A connection that has died unnoticed must not hold up the queue for ever. */
const TIME_LIMIT = 300_000

/** The bare file, without headers or token of the app's own; never throws. */
export async function uploadToSignedUrl(url: string, body: Blob): Promise<UploadResult> {
  let status: number | null = null
  try {
    const answer = await askServer(url, { method: 'PUT', body, signal: AbortSignal.timeout(TIME_LIMIT) })
    if (answer.ok) return { status: 200, success: true, body: true }
    status = answer.status
  } catch (error) {
    console.warn('[gt]: No answer from the file storage:', error)
  }
  return { status, success: false, error: t('error.s3Upload'), body: null }
}

/** The content of a picture or file on the device, by its data address or the address at which a page can load it. */
export async function fetchFileBlob(address: string): Promise<Blob> {
  if (!address.startsWith('data:')) {
    const answer = await askServer(address)
    // The page that tells of a missing file must not be taken for the file.
    if (!answer.ok) throw new Error(`The file at ${address} can't be read`)
    return answer.blob()
  }
  // The page's own rules may forbid fetching data addresses.
  const comma = address.indexOf(',')
  const [type = '', ...options] = address.slice('data:'.length, comma).split(';')
  const text = decodeURIComponent(address.slice(comma + 1))
  const content = options.includes('base64')
    ? Uint8Array.from(atob(text), (char) => char.charCodeAt(0))
    : text
  return new Blob([content], { type })
}
