import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { Swiper } from 'swiper'
import 'swiper/css'
import { useTurn } from '#/foundation/hooks'
import { loadWhenIdle } from '#/util/loadWhenIdle'
import './DayPager.css'

interface DayPagerProps {
  /** Shown while the other day slides in. */
  placeholder: ReactNode
  children: ReactNode
  /** Called when the slide has come to rest; the pager then shows the new day in its middle. */
  onSwipe: (days: -1 | 1) => void
}

const MIDDLE = 1
const loadSwiper = async () => (await import('swiper')).Swiper
loadWhenIdle(loadSwiper)

/** One day between its neighbours, to be swiped through without end. The day itself comes first: nobody swipes sooner. */
export function DayPager({ placeholder, children, onSwipe }: DayPagerProps) {
  const pager = useRef<HTMLDivElement>(null)
  const [SwiperClass, setSwiperClass] = useState<typeof Swiper>()
  const canLoad = useTurn()
  useEffect(() => {
    if (!canLoad) return
    loadSwiper().then(
      (loaded) => setSwiperClass(() => loaded),
      (error: unknown) => console.warn('[gt]: Days can’t be swiped without a connection yet:', error),
    )
  }, [canLoad])

  const settle = useEffectEvent((swiper: Swiper) => {
    // Thumbs change their mind: what counts is where the slide came to rest.
    if (swiper.activeIndex === MIDDLE) return
    flushSync(() => onSwipe(swiper.activeIndex < MIDDLE ? -1 : 1))
    swiper.slideTo(MIDDLE, 0, false)
  })
  useLayoutEffect(() => {
    if (!SwiperClass) return
    const swiper = new SwiperClass(pager.current!, {
      initialSlide: MIDDLE,
      runCallbacksOnInit: false,
      threshold: 20,
      grabCursor: true,
      on: {
        slideChangeTransitionEnd: (swiper) => settle(swiper),
        // The next swipe begins from the new day, however soon it comes.
        touchStart: (swiper) => settle(swiper),
      },
    })
    return () => void swiper.destroy()
  }, [SwiperClass])

  const neighbour = SwiperClass && <div className="swiper-slide">{placeholder}</div>
  return (
    <div ref={pager} className="swiper day-pager">
      <div className="swiper-wrapper">
        {neighbour}
        <div className="swiper-slide">{children}</div>
        {neighbour}
      </div>
    </div>
  )
}
