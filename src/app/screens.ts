import type { ComponentType } from 'react'
import type { HashHistory, HistoryLocation } from '#/state/navigation/HashHistory'
import { matchRoute, type RouteMatch } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { routeDefinitions, type RoutePattern } from '#/state/navigation/routes'
import { loadWhenIdle } from '#/util/loadWhenIdle'

export interface ScreenProps {
  match: RouteMatch
  location: HistoryLocation
  history: HashHistory
}

export type ScreenComponent = ComponentType<ScreenProps>
type Loader = () => Promise<ScreenComponent>

/** `screen(() => import('#/home/MyDay'), 'MyDay')`; a screen may do without any of its properties. */
function screen<Name extends string>(
  load: () => Promise<Record<Name, ComponentType<ScreenProps> | ComponentType>>,
  name: Name,
): Loader {
  return async () => (await load())[name] as ScreenComponent
}

/** The code of each route's screen, loaded with the route. */
const screens: Partial<Record<RoutePattern, Loader>> = {
  '/': screen(() => import('./menu/HomeRoute'), 'HomeRoute'),
  '/menu': screen(() => import('./menu/SecondaryMenu'), 'SecondaryMenu'),
  '/login': screen(() => import('#/auth/screens/Login'), 'Login'),
  '/legacyLogin/:loginId': screen(() => import('#/auth/screens/LegacyLogin'), 'LegacyLogin'),
  '/login/reset': screen(() => import('#/auth/screens/LoginScreen'), 'LoginScreen'),
  '/login/sso': screen(() => import('#/auth/screens/SingleSignOn'), 'SingleSignOn'),
  '/login/sso/:region/:token': screen(() => import('#/auth/screens/SingleSignOn'), 'SingleSignOn'),
  '/profile': screen(() => import('#/profile/MyProfile'), 'MyProfile'),
  '/shifts': screen(() => import('#/home/MyDayScreen'), 'MyDayScreen'),
}

/** Without a screen the route leads to the page that says "Not yet". */
export const hasScreen = (path: RoutePattern): boolean => path in screens

const loaded = new Map<RoutePattern, ScreenComponent>()

/** The screen when its code is here. */
export const loadedScreen = (path: RoutePattern): ScreenComponent | undefined => loaded.get(path)

export async function loadScreen(path: RoutePattern): Promise<ScreenComponent> {
  const load = screens[path] ?? screen(() => import('./shell/ScreenToCome'), 'ScreenToCome')
  const component = await load()
  loaded.set(path, component)
  return component
}

/** The code that comes while the session is prepared; the screen itself tells when it can't be had. */
export function loadFirstScreen(): void {
  const path = matchRoute(RouteStore.currentPath ?? '/')?.path
  // From the root most are led on to My Day.
  if (path) loadScreen(path === '/' ? '/shifts' : path).catch(() => {})
}

// A worker who loses the connection can still open every screen. Most begin on My Day.
const paths = Object.keys(routeDefinitions) as RoutePattern[]
for (const path of ['/shifts' as const, ...paths]) loadWhenIdle(() => loadScreen(path))
