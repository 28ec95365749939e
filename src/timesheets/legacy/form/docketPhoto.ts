import { createDocketSignedUrl } from '#/data/queryapi/signedUploads'
import { fetchFileBlob, uploadFile } from '#/data/files/uploadFile'
import type { DocketPhoto } from './timesheetValues'

const isOnDevice = (url: string) => url.startsWith('data:')

/** The server has it already. */
export const isStored = ({ image }: DocketPhoto): boolean =>
  !!image && !image.s3Path && !isOnDevice(image.url)

/** Gives the photo its place in storage. One that has none goes with the timesheet itself. */
export async function uploadPhoto({ name, url }: { name: string; url: string }): Promise<string> {
  const blob = await fetchFileBlob(url)
  return uploadFile((file) => createDocketSignedUrl(file.filename), { filename: name, blob })
}

/** The server takes a docket whole: with another number its picture goes there again. */
export async function withPicture(photo: DocketPhoto, earlier: DocketPhoto): Promise<DocketPhoto> {
  if (!photo.image || !isStored(photo) || photo.number === earlier.number) return photo
  return { ...photo, image: { ...photo.image, s3Path: await uploadPhoto(photo.image) } }
}
