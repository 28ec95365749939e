import { ImageSlider, type ImageSliderProps } from '#/components/kit/ImageSlider'
import { Sheet } from '#/components/kit/Sheet'

interface PicturesSheetProps extends Pick<ImageSliderProps, 'images'> {
  /** The picture that was tapped; nothing closes the sheet. */
  index: number | null
  onClose: () => void
}

/** Pictures one at a time, over the page. */
export const PicturesSheet = ({ images, index, onClose }: PicturesSheetProps) => (
  <Sheet isOpen={index !== null} onClose={onClose}>
    <ImageSlider images={images} initialImageIndex={index ?? 0} onBack={onClose} />
  </Sheet>
)
