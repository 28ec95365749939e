/*
 * Draws a route's component from the loaded map, or loads it first and shows a loading page
 * meanwhile. A failure leads to a page with a retry, and useAtNextChance is given the same load
 * while the screen is missing.
 */
import { useCallback, useEffect, useState } from 'react'
import { Page } from '#/components/kit/Page'
import { useAtNextChance } from '#/data/reading/useAtNextChance'
import type { HistoryLocation } from '#/state/navigation/HashHistory'
import type { RouteMatch } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { loadedScreen, loadScreen } from '../screens'
import { ScreenNotLoaded } from './ScreenNotLoaded'

/** The screen of a route, at once when its code is here. */
export function RouteScreen({ match, location }: { match: RouteMatch; location: HistoryLocation }) {
  const [Screen, setScreen] = useState(() => loadedScreen(match.path))
  const [hasFailed, setFailed] = useState(false)

  const load = useCallback(
    () =>
      loadScreen(match.path).then(
        (loaded) => {
          // Wrapped, because React would call a bare function component as a state updater.
          setScreen(() => loaded)
          return loaded
        },
        (error: unknown) => {
          console.error('[gt]: Unable to load the screen:', error)
          setFailed(true)
          return null
        },
      ),
    [match.path],
  )

  useEffect(() => {
    if (!Screen) void load()
  }, [Screen, load])
  useAtNextChance(hasFailed && !Screen, load)

  if (Screen) return <Screen match={match} location={location} history={RouteStore.historyInstance} />
  if (!hasFailed) return <Page loading />
  const retry = () => {
    // Clearing the failure brings the loading page back while the new attempt runs.
    setFailed(false)
    return load()
  }
  return <ScreenNotLoaded onRetry={retry} />
}
