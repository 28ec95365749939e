import type { PickedPhoto } from '#/forms-engine'
import { pickPictures } from '#/state/media'
import { nextMillisId } from '#/util/ids'

/** For the photo questions of forms and dockets. Tells the user by itself why there is no picture. */
export async function pickPhotos(fromLibrary: boolean, severalAllowed: boolean): Promise<PickedPhoto[]> {
  const photos = await pickPictures(fromLibrary ? 'library' : 'camera', severalAllowed)
  const name = `file-upload-${nextMillisId()}`
  return photos.map(({ dataUrl }, place) => ({
    filename: severalAllowed && fromLibrary ? `${name}-${place}.jpg` : `${name}.jpg`,
    data: dataUrl,
  }))
}
