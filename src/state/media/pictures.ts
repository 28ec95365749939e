import { useReactiveVar } from '@apollo/client/react'
import type { ChangeEvent } from 'react'
import { pickPhotos, type PickedFile, type PickResult } from '#/device/camera'
import { readDataUrl } from '#/device/pictures'
import { t } from '#/foundation/texts/translator'
import { storageService } from '#/offline/storageService'
import { errorText } from '#/util/errorText'
import { MessageService } from '#/util/MessageService'
import { sessionVar } from '#/util/sessionVar'

/** A picture on its way through the app, not stored yet. */
export interface PickedImage {
  /** A data address, to show it. */
  localUrl: string
  blob: Blob
  filename: string
  /** Such as "1.25 MB". */
  size: string
}

export type PhotoSource = 'camera' | 'library'

/** Since the tap on the camera or the photos; each ends when its pictures stand in their form. */
const coming = sessionVar<readonly Promise<unknown>[]>([])

/** For the whole way of some pictures, from the tap on: no form is sent or left meanwhile. */
export async function bringPictures<Result>(way: () => Promise<Result>): Promise<Result> {
  const bringing = way()
  coming([...coming(), bringing])
  try {
    return await bringing
  } finally {
    coming(coming().filter((other) => other !== bringing))
  }
}

export const arePicturesComing = (): boolean => coming().length > 0
export const usePicturesComing = (): boolean => useReactiveVar(coming).length > 0

export async function picturesHaveCome(): Promise<void> {
  while (arePicturesComing()) await Promise.allSettled(coming())
}

const megabytes = (bytes: number) => `${Math.round((bytes / 1024 / 1024) * 100) / 100} MB`

const toRecord = ({ dataUrl, blob }: Omit<PickedFile, 'name'>, filename: string): PickedImage => ({
  localUrl: dataUrl,
  blob,
  filename,
  size: megabytes(blob.size),
})

/** One photo, kept among the phone's own when the user wants that. */
export async function takePhoto(fromLibrary: boolean): Promise<PickResult> {
  const saveToGallery = !!(await storageService.getItem('save_to_gallery'))
  return pickPhotos({ source: fromLibrary ? 'library' : 'camera', saveToGallery })
}

/** Tells the user why there is no picture; who backed out needs no message. */
async function pick(
  source: PhotoSource,
  work: () => Promise<Pick<PickResult, 'files'> & Partial<PickResult>>,
): Promise<PickedFile[]> {
  try {
    const { files, denied } = await work()
    if (denied)
      MessageService.addMessage({
        // Two sentences: it stays until it is tapped.
        variant: 'warning',
        text: t('image.upload.permission', source === 'camera' ? 'camera' : 'photos'),
      })
    return files
  } catch (error) {
    MessageService.addMessage({ variant: 'error', text: t('image.upload.fail', errorText(error)) })
    return []
  }
}

/** One photo of the camera, or one or several pictures of the library. */
export const pickPictures = (source: PhotoSource, multiple = false): Promise<PickedFile[]> =>
  pick(source, () =>
    source === 'library' && multiple ? pickPhotos({ source, multiple }) : takePhoto(source === 'library'),
  )

export const capturePhoto = (source: PhotoSource, callback: (image: PickedImage) => void): Promise<void> =>
  bringPictures(async () => {
    const [photo] = await pickPictures(source)
    if (photo) callback(toRecord(photo, `${source}_upload.jpg`))
  })

/** Several pictures of the library at once, in the order in which they were picked. */
export const pickImages = (callback: (images: PickedImage[]) => void): Promise<void> =>
  bringPictures(async () => {
    const photos = await pickPictures('library', true)
    if (photos.length > 0) callback(photos.map((photo, place) => toRecord(photo, `file-upload-${place}.jpg`)))
  })

/** For the change of a file field on the page. */
export const readFileInput =
  (callback: (image: PickedImage) => void) =>
  (event: ChangeEvent<HTMLInputElement>): Promise<void> =>
    bringPictures(async () => {
      const file = event.target.files?.[0]
      if (!file) return
      const [photo] = await pick('library', async () => ({
        files: [{ name: file.name, blob: file, dataUrl: await readDataUrl(file) }],
      }))
      if (photo) callback(toRecord(photo, photo.name))
    })
