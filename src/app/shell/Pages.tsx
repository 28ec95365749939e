import { observer } from 'mobx-react-lite'
import { useLayoutEffect } from 'react'
import { TransitionGroup } from 'react-transition-group'
import { useAuthorisation } from '#/auth/AuthorisationProvider'
import { RouteTransition } from '#/components/classic/RouteTransition'
import { LanguageStore } from '#/foundation/language/LanguageStore'
import { matchRoute } from '#/state/navigation/matchRoute'
import { redirectOf } from '#/state/navigation/redirectOf'
import { resolveRoute } from '#/state/navigation/resolveRoute'
import type { RoutePattern } from '#/state/navigation/routes'
import { RouteStore } from '#/state/navigation/RouteStore'
import { RouteScreen } from './RouteScreen'

/** My Day is the way home: it stands at once, without sliding in. */
const isPlain = (path: RoutePattern) => path === '/shifts'

/** The screen of the current address. Every step of the navigation begins it afresh. */
export const Pages = observer(function Pages() {
  const { location, actionId } = RouteStore
  // The login screens are the older app shell's.
  const isOlderShell = !useAuthorisation().state
  const match = isOlderShell || !RouteStore.isOnLoginScreen ? matchRoute(location.pathname) : undefined
  const redirect = match && redirectOf(match.path)

  // Before anything is painted: nobody shall see a page that only leads on.
  useLayoutEffect(() => {
    if (!match) RouteStore.popToRoot()
    else if (redirect) RouteStore.replaceHash(resolveRoute(redirect, match.params))
  }, [match, redirect])

  // Another language draws the page anew. The login follows by itself, and keeps what was typed.
  const language = RouteStore.isOnLoginScreen ? '' : LanguageStore.changes
  const screen = match && !redirect && (
    <RouteScreen key={`${match.path} ${language}`} match={match} location={location} />
  )
  const isOnPlain = !!match && isPlain(match.path)
  return (
    <>
      <TransitionGroup component={null}>
        {screen && !isOnPlain && <RouteTransition key={actionId}>{screen}</RouteTransition>}
      </TransitionGroup>
      {isOnPlain && (
        <div key={actionId} className="main-shell-plain-page">
          {screen}
        </div>
      )}
    </>
  )
})
