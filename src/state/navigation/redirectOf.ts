import { FeatureFlags } from '../flags/featureFlags'
import { routeDefinitions, type RoutePattern } from './routes'

/** The page that an address leads on to. With the flag My Day is the home, else the main menu. */
export const redirectOf = (path: RoutePattern): RoutePattern | undefined =>
  path === '/' && FeatureFlags.my_day_home_screen.isEnabled() ? '/shifts' : routeDefinitions[path].redirect
