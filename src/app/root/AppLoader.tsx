import { useEffect, useRef } from 'react'
import './AppLoader.css'

/** A shorter wait needs no moving picture, nor the time to load one. */
const STILL_MS = 400

/** The truck that drives while the app prepares a session. */
export function AppLoader() {
  const box = useRef<HTMLDivElement>(null)

  useEffect(() => {
    let stop = () => {}
    let isShown = true
    const play = async () => {
      const [{ default: player }, { loaderAnimation }] = await Promise.all([
        import('lottie-web/build/player/lottie_light'),
        import('./loaderAnimation'),
      ])
      if (!isShown || !box.current) return
      const animation = player.loadAnimation({
        container: box.current,
        renderer: 'svg',
        loop: true,
        autoplay: true,
        animationData: loaderAnimation,
      })
      stop = () => animation.destroy()
    }
    const timer = setTimeout(
      () => play().catch((error: unknown) => console.warn('[gt]: The loader stands still:', error)),
      STILL_MS,
    )
    return () => {
      clearTimeout(timer)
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
