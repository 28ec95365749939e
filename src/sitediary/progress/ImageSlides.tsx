import { useState } from 'react'
import { Slides } from '#/components/Slides'
import { t } from '#/foundation/texts/translator'
import { fileAt } from '#/util/fileAt'
import './ImageSlides.css'

/** A picture that is there is not loaded again, unless its address has run out before it came. */
function SignedPicture({ url }: { url: string }) {
  const [src, setSrc] = useState(url)
  return <img src={src} alt="" loading="lazy" onError={() => setSrc(url)} />
}

interface ImageSlidesProps {
  images: readonly { url: string }[]
  /** With the place of the tapped one. */
  onImage: (index: number) => void
}

/** Pictures side by side, one in view. */
export const ImageSlides = ({ images, onImage }: ImageSlidesProps) => (
  <Slides key={images.length} hasPager={images.length > 1} spaceBetween={50} className="image-slides">
    {images.map(({ url }, index) => (
      <button type="button" key={fileAt(url)} aria-label={t('Image')} onClick={() => onImage(index)}>
        <SignedPicture url={url} />
      </button>
    ))}
  </Slides>
)
