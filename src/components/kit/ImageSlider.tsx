/*
 * Shows pictures on a full page, to be swiped or stepped through with arrows. The Swiper instance
 * does the moving, and `index` follows it through `onChange`. The arrows move the Swiper and leave
 * `index` alone, so a tap and a swipe update it in the same way.
 */
import { IonContent, IonHeader, IonIcon, IonPage, IonToolbar } from '@ionic/react'
import { chevronBackCircle, chevronForwardCircle } from 'ionicons/icons'
import { useRef, useState } from 'react'
import { useLeaveGuard } from '#/state/navigation/useLeaveGuard'
import type { Swiper } from 'swiper'
import { Slides } from '../Slides'
import { BackButton } from './BackButton'
import './ImageSlider.css'

export interface ImageSliderProps {
  images: readonly { url: string; filename?: string }[]
  /**
   * Counts from 0; `index` takes it over at mounting only.
   */
  initialImageIndex?: number
  onBack: () => void
}

/** A full page of pictures to swipe through. */
export function ImageSlider({ images, initialImageIndex = 0, onBack }: ImageSliderProps) {
  // Null until the slides have set it, hence the `?.` in the arrows.
  const slides = useRef<Swiper>(null)
  // Decides which arrows show: of three pictures, 0 has only "next", 1 has both and 2 has only
  // "previous". A single picture has none.
  const [index, setIndex] = useState(initialImageIndex)
  // While the page is mounted, a step back calls `onBack` and the route stays, so the caller has
  // to take the slider away there.
  useLeaveGuard(onBack)
  return (
    <IonPage>
      <IonHeader>
        <IonToolbar>
          <BackButton />
        </IonToolbar>
      </IonHeader>
      <IonContent scrollY={false}>
        {index > 0 && (
          <button
            type="button"
            className="image-slider-arrow previous"
            aria-label="previous"
            onClick={() => slides.current?.slidePrev()}
          >
            <IonIcon icon={chevronBackCircle} />
          </button>
        )}
        {index < images.length - 1 && (
          <button
            type="button"
            className="image-slider-arrow next"
            aria-label="next"
            onClick={() => slides.current?.slideNext()}
          >
            <IonIcon icon={chevronForwardCircle} />
          </button>
        )}
        <Slides
          ref={slides}
          initialIndex={initialImageIndex}
          onChange={setIndex}
          className="image-slider"
          slideClassName="image-slider-slide"
        >
          {images.map(({ url, filename }, at) => (
            <img key={at} src={url} alt={filename ?? ''} />
          ))}
        </Slides>
      </IonContent>
    </IonPage>
  )
}
