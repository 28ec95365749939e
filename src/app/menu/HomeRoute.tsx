/*
 * Shows the main menu, with its skeleton beside it only on the first showing since the page
 * loaded.
 */
import { useEffect, useState } from 'react'
import { HomeSkeleton } from './HomeSkeleton'
import { MainMenu } from './MainMenu'
import './HomeRoute.css'

/** The menu fades in once; who comes back finds it there. */
let hasBeenShown = false

export function HomeRoute() {
  // Fixed for this mount: the effect below sets hasBeenShown without changing the class midway.
  const [isFirst] = useState(!hasBeenShown)
  const [isFading, setFading] = useState(isFirst)

  useEffect(() => {
    hasBeenShown = true
  }, [])

  return (
    <>
      {isFading && <HomeSkeleton />}
      <div className={isFirst ? 'home-menu first' : 'home-menu'} onAnimationEnd={() => setFading(false)}>
        <MainMenu />
      </div>
    </>
  )
}
