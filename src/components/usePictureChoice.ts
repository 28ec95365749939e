import { useState, type ChangeEvent } from 'react'
import { flushSync } from 'react-dom'
import { useSteady } from '#/foundation/hooks'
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
  const [running, setRunning] = useState(0)
  const newest = useSteady(onChange)
  const newestMulti = useSteady(onMultiChange)
  const give = (image: PickedImage) => flushSync(() => newest(image))

  const show = async (bringing: Promise<void>) => {
    setRunning((others) => others + 1)
    await bringing.finally(() => setRunning((others) => others - 1))
  }
  return {
    isComing: running > 0,
    choose: (source: PhotoSource) =>
      void show(
        source === 'library' && newestMulti
          ? pickImages((images) => flushSync(() => newestMulti(images)))
          : capturePhoto(source, give),
      ),
    read: (event: ChangeEvent<HTMLInputElement>) => void show(readFileInput(give)(event)),
  }
}
