import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { FeatureFlags } from '../flags/featureFlags'
import { RouteStore } from '../navigation/RouteStore'
import { HomeSkeleton } from './HomeSkeleton'
import { MainMenu } from './MainMenu'
import './HomeRoute.css'

/** The menu fades in once; who comes back finds it there. */
let hasBeenShown = false

export const HomeRoute = observer(function HomeRoute() {
  const isMyDayHome = FeatureFlags.my_day_home_screen.isEnabled()
  const [isFirst] = useState(!hasBeenShown)
  const [isFading, setFading] = useState(isFirst)

  useEffect(() => {
    hasBeenShown = true
    if (isMyDayHome) RouteStore.replaceHash('/shifts')
  }, [isMyDayHome])

  if (isMyDayHome) return null
  return (
    <>
      {isFading && <HomeSkeleton />}
      <div className={isFirst ? 'home-menu first' : 'home-menu'} onAnimationEnd={() => setFading(false)}>
        <MainMenu />
      </div>
    </>
  )
})
