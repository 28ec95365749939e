import { Children, type ReactNode, type Ref } from 'react'
import type { Swiper as SwiperInstance } from 'swiper'
import 'swiper/css'
import 'swiper/css/pagination'
import { Pagination } from 'swiper/modules'
import { Swiper, SwiperSlide } from 'swiper/react'

export interface SlidesProps {
  /** One slide each. */
  children: ReactNode
  initialIndex?: number
  /** Not called for the slide that shows first. */
  onChange?: (index: number) => void
  spaceBetween?: number
  /** Dots under the slides. */
  hasPager?: boolean
  /** For `slidePrev` and `slideNext`. */
  ref?: Ref<SwiperInstance>
  className?: string
  slideClassName?: string
}

/** Pages side by side to swipe through, one at a time. */
export function Slides({
  children,
  initialIndex = 0,
  onChange,
  spaceBetween = 0,
  hasPager = false,
  ref,
  className,
  slideClassName,
}: SlidesProps) {
  const setInstance = (instance: SwiperInstance | null) => {
    if (typeof ref === 'function') ref(instance)
    else if (ref) ref.current = instance
  }
  return (
    <Swiper
      modules={hasPager ? [Pagination] : []}
      pagination={hasPager}
      initialSlide={initialIndex}
      runCallbacksOnInit={false}
      threshold={20}
      grabCursor
      spaceBetween={spaceBetween}
      className={className}
      onSwiper={setInstance}
      onDestroy={() => setInstance(null)}
      onSlideChange={(swiper) => onChange?.(swiper.activeIndex)}
    >
      {Children.map(children, (slide) => (
        <SwiperSlide className={slideClassName}>{slide}</SwiperSlide>
      ))}
    </Swiper>
  )
}
