import type { ImageValues } from '#/components/kit/QuantityImageField'
import { useUploadImages } from '#/data/pictureUploads'
import { t } from '#/foundation/texts/translator'

interface ImageChanges {
  addImages?: string[]
  removeImages?: string[]
}

/** Stores the new pictures of a form and gives what its save has to tell; nothing when one could not be stored. */
export function useImageChanges() {
  const { uploadImages } = useUploadImages()
  return async ({ addImages, removeImages }: ImageValues): Promise<ImageChanges | null> => {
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
