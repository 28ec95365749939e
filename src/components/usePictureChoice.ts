import type { ChangeEvent } from 'react'
import { flushSync } from 'react-dom'
import { useBusy, useSteady } from '#/foundation/hooks'
import { capturePhoto, pickImages, readFileInput, type PickedImage, type PhotoSource } from '#/state/media'

interface PictureChoiceOptions {
  onChange: (image: PickedImage) => void
  /** Lets several pictures of the library be chosen at once. */
  onMultiChange?: (images: PickedImage[]) => void
}

/**
 * For every button by which pictures are chosen. They take a second to be read: they go to what the form is by then, and
 * one stands in it before the next one comes.
 */
export function usePictureChoice({ onChange, onMultiChange }: PictureChoiceOptions) {
  const [isComing, show] = useBusy()
  const newest = useSteady(onChange)
  const newestMulti = useSteady(onMultiChange)
  const give = (image: PickedImage) => flushSync(() => newest(image))

  return {
    isComing,
    choose: (source: PhotoSource) =>
      void show(
        source === 'library' && newestMulti
          ? pickImages((images) => flushSync(() => newestMulti(images)))
          : capturePhoto(source, give),
      ),
    read: (event: ChangeEvent<HTMLInputElement>) => void show(readFileInput(give)(event)),
  }
}
