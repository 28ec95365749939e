import type { SavedImage } from '#/components/kit/QuantityImageField'
import { useUploadImages } from '#/data/files/pictureUploads'
import { t } from '#/foundation/texts/translator'
import type { PickedImage } from '#/state/media'

interface ImagesToStore {
  /** An address is a picture of a record that is gone, and is written anew. */
  addImages: readonly (PickedImage | string)[]
  removeImages: readonly SavedImage[]
}

interface ImageChanges {
  addImages?: string[]
  removeImages?: string[]
}

/** Stores the new pictures of a form and gives what its save has to tell; nothing when one could not be stored. */
export function useImageChanges() {
  const { uploadImages } = useUploadImages()
  return async ({ addImages, removeImages }: ImagesToStore): Promise<ImageChanges | null> => {
    const changes: ImageChanges = {}
    if (removeImages.length > 0) changes.removeImages = removeImages.map(({ id }) => id)
    if (addImages.length === 0) return changes
    const { success, imageUrls } = await uploadImages(
      addImages,
      'siteDiaryQuantity',
      t('siteDiary.quantities.save.error'),
    )
    return success ? { ...changes, addImages: imageUrls } : null
  }
}
