import { useEffect, useRef } from 'react'
import './AppLoader.css'

/** The truck that drives while the app prepares a session. */
export function AppLoader() {
  const box = useRef<HTMLDivElement>(null)

  useEffect(() => {
    let stop = () => {}
    let isShown = true
    // The player comes after the first paint: a short wait needs none.
    Promise.all([import('lottie-web/build/player/lottie_light'), import('./loaderAnimation')]).then(
      ([{ default: player }, { loaderAnimation }]) => {
        if (!isShown || !box.current) return
        const animation = player.loadAnimation({
          container: box.current,
          renderer: 'svg',
          loop: true,
          autoplay: true,
          animationData: loaderAnimation,
        })
        stop = () => animation.destroy()
      },
      (error: unknown) => console.warn('[gt]: The loader stands still:', error),
    )
    return () => {
      isShown = false
      stop()
    }
  }, [])

  return (
    <div className="app-loader" data-testid="app-loader">
      <div ref={box} />
    </div>
  )
}
