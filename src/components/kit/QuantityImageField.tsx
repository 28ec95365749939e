import { IonIcon } from '@ionic/react'
import { trashOutline } from 'ionicons/icons'
import { useFormikContext } from 'formik'
import { useEffect, useRef } from 'react'
import type { PickedImage } from '#/state/media'
import { t } from '#/foundation/texts/translator'
import { ImageInput } from './ImageInput'
import './QuantityImageField.css'

/** A picture that the record has already. */
export interface SavedImage {
  id: string
  url: string | null
}

/** The part of a form's values that the field reads and writes. */
export interface ImageValues {
  addImages: PickedImage[]
  /** Of the saved ones. */
  removeImages: SavedImage[]
}

export const noImages: ImageValues = { addImages: [], removeImages: [] }

export const keptImages = <Image extends SavedImage>(
  savedImages: readonly Image[],
  { removeImages }: Pick<ImageValues, 'removeImages'>,
): Image[] => savedImages.filter(({ id }) => removeImages.every((removed) => removed.id !== id))

interface QuantityImageFieldProps {
  savedImages: readonly SavedImage[]
  /** The place of the tapped picture among those of its group. */
  onImageSelect?: (index: number, group: 'saved' | 'added') => void
  /** The form puts it where it wants it. */
  onChange: (image: PickedImage) => void
  /** Lets several be picked at once. */
  onMultiChange?: (images: PickedImage[]) => void
}

/** The pictures of a record in a form: saved ones, new ones, and the way to more. */
export function QuantityImageField({ savedImages, onImageSelect, ...input }: QuantityImageFieldProps) {
  const { values, setFieldValue } = useFormikContext<ImageValues>()
  // Two quick taps come before the form draws again.
  const latest = useRef(values)
  useEffect(() => {
    latest.current = values
  }, [values])
  const change = (changes: Partial<ImageValues>) => {
    latest.current = { ...latest.current, ...changes }
    for (const [name, value] of Object.entries(changes)) void setFieldValue(name, value, false)
  }
  return (
    <>
      <div className="image-strip">
        {keptImages(savedImages, values).map((image, index) => (
          <Thumbnail
            key={image.id}
            src={image.url}
            onSelect={() => onImageSelect?.(index, 'saved')}
            onDelete={() => change({ removeImages: [...latest.current.removeImages, image] })}
          />
        ))}
        {values.addImages.map((image, index) => (
          <Thumbnail
            key={`${image.filename} ${index}`}
            src={image.localUrl}
            name={image.filename}
            onSelect={() => onImageSelect?.(index, 'added')}
            onDelete={() =>
              change({ addImages: latest.current.addImages.filter((other) => other !== image) })
            }
          />
        ))}
      </div>
      <ImageInput noActionSheet {...input} />
    </>
  )
}

interface ThumbnailProps {
  src: string | null
  name?: string
  onSelect: () => void
  onDelete: () => void
}

const Thumbnail = ({ src, name = '', onSelect, onDelete }: ThumbnailProps) => (
  <div className="image-strip-item">
    <button type="button" aria-label={name || t('Image')} onClick={onSelect}>
      {src && <img src={src} alt={name} />}
    </button>
    <button type="button" aria-label={t('Delete')} className="image-strip-delete" onClick={onDelete}>
      <IonIcon icon={trashOutline} color="danger" />
    </button>
  </div>
)
