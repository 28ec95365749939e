import { useFormikContext } from 'formik'
import { ImageInput } from '#/components/kit/ImageInput'
import { type ImageValues, keptImages, type SavedImage } from '#/components/kit/QuantityImageField'
import { RemovableImage } from '#/components/kit/RemovableImage'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { t } from '#/foundation/texts/translator'

/** The pictures of a quantity in its form, the newest first, and the way to another one. */
export function QuantityImageList({ savedImages }: { savedImages: readonly SavedImage[] }) {
  const { values, setFieldValue } = useFormikContext<ImageValues>()
  const { addImages, removeImages } = values
  const kept = keptImages(savedImages, values)
  const count = kept.length + addImages.length
  const change = (next: (before: ImageValues['addImages']) => ImageValues['addImages']) =>
    void setFieldValue('addImages', next)
  return (
    <>
      {count > 0 && <SectionHeader text={t(`siteDiary.quantities.${count > 1 ? 'images' : 'image'}`)} />}
      {addImages.map((image) => (
        <RemovableImage
          key={image.localUrl}
          src={image.localUrl}
          alt={image.filename}
          onDelete={() => change((before) => before.filter((other) => other !== image))}
        />
      ))}
      {kept.map((image) => (
        <RemovableImage
          key={image.id}
          src={image.url ?? ''}
          onDelete={() => void setFieldValue('removeImages', [...removeImages, image])}
        />
      ))}
      <ImageInput
        buttonText={t('siteDiary.uploadImage')}
        onChange={(image) => change((before) => [image, ...before])}
      />
    </>
  )
}
