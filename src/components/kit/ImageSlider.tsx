import { IonButton, IonButtons, IonContent, IonHeader, IonIcon, IonPage, IonToolbar } from '@ionic/react'
import { chevronBack, chevronBackCircle, chevronForwardCircle } from 'ionicons/icons'
import { useRef, useState } from 'react'
import type { Swiper } from 'swiper'
import { t } from '#/foundation/texts/translator'
import { Slides } from '../Slides'
import './ImageSlider.css'

export interface ImageSliderProps {
  images: readonly { url: string; filename?: string }[]
  initialImageIndex?: number
  onBack: () => void
}

/** A full page of pictures to swipe through. */
export function ImageSlider({ images, initialImageIndex = 0, onBack }: ImageSliderProps) {
  const slides = useRef<Swiper>(null)
  const [index, setIndex] = useState(initialImageIndex)
  return (
    <IonPage>
      <IonHeader>
        <IonToolbar>
          <IonButtons slot="start">
            <IonButton
              fill="clear"
              className="temp-back-button"
              aria-label={t('error.back')}
              onClick={onBack}
            >
              <IonIcon slot="icon-only" icon={chevronBack} />
            </IonButton>
          </IonButtons>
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
