import type { PickedImage } from '#/state/media'
import { inThisSession, SessionOver } from '#/state/session'
import { useToast } from '#/foundation/hooks'
import { repeatable } from '../clients/ApiClient'
import type { FileUploadType } from '../dashboard/generated/types'
import { makeUploadUrl } from '../dashboard/generated/operations'
import { runMutation } from '../dashboard/runMutation'
import { fetchFileBlob, uploadFile, type Sign } from './uploadFile'

/** Signed by the dashboard API, for one kind of upload. */
const signFor =
  (uploadType: FileUploadType): Sign =>
  async ({ filename, blob }) => {
    const variables = { uploadType, mimeType: blob.type, fileName: filename }
    const { success, data, error } = await runMutation(makeUploadUrl, { variables, sending: repeatable })
    const signed = data?.makeFileUploadUrl
    if (!success || !signed) throw new Error(error)
    return { url: signed.url, path: signed.filePath }
  }

/** Where pictures lie already whose record could not be saved: the next try sends the same, without them. */
const stored = new WeakMap<PickedImage, string>()

/** Gives the stored file's path; fails when the file was not stored. */
export async function uploadWithSignedUrl(image: PickedImage, uploadType: FileUploadType): Promise<string> {
  const path = stored.get(image) ?? (await uploadFile(signFor(uploadType), image))
  stored.set(image, path)
  return path
}

export const uploadCapturedDocketAttachment = (image: PickedImage): Promise<string> =>
  uploadWithSignedUrl(image, 'capturedDocketAttachment')

export const uploadLeaveRequestAttachment = (image: PickedImage): Promise<string> =>
  uploadWithSignedUrl(image, 'leaveRequestAttachment')

interface DocketImage {
  /** A new picture, or a file that is stored already and stays as it is. */
  data: PickedImage | object | null | undefined
  onError: () => void
}

/** Gives no path when there is nothing to upload, or when it failed: then `onError` has run. */
export async function uploadCapturedDocketImage({
  data,
  onError,
}: DocketImage): Promise<{ filepath?: string; filename?: string }> {
  if (!data || !('localUrl' in data)) return {}
  const image = data as PickedImage
  try {
    return { filepath: await uploadCapturedDocketAttachment(image), filename: image.filename }
  } catch (error) {
    console.error('Failed to upload Captured Docket image:', error)
    onError()
    return {}
  }
}

export interface UploadedImages {
  success: boolean
  /** The stored paths, in the order given. */
  imageUrls: string[]
}

async function toFile(address: string) {
  const blob = await inThisSession()(fetchFileBlob(address))
  return { blob, filename: `picture.${blob.type.split('/').at(-1)}` }
}

export function useUploadImages() {
  const toast = useToast()
  /**
   * All of them or none: when one fails, `errorText` tells the user. An address is a picture of another record, of which
   * this one gets a copy.
   */
  const uploadImages = async (
    images: readonly (PickedImage | string)[],
    uploadType: FileUploadType,
    errorText?: string,
  ): Promise<UploadedImages> => {
    const uploads = await Promise.allSettled(
      images.map(async (image) =>
        typeof image === 'string'
          ? uploadFile(signFor(uploadType), await toFile(image))
          : uploadWithSignedUrl(image, uploadType),
      ),
    )
    const errors = uploads.filter((upload) => upload.status === 'rejected').map((upload) => upload.reason)
    const imageUrls = uploads.filter((upload) => upload.status === 'fulfilled').map((upload) => upload.value)
    if (errors.length === 0) return { success: true, imageUrls }
    if (errorText && !errors.some((error) => error instanceof SessionOver)) toast.error(errorText)
    console.error('Failed to upload images:', errors)
    return { success: false, imageUrls: [] }
  }
  return { uploadImages }
}
