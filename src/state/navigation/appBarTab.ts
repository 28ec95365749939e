import { matchRoute } from './matchRoute'
import { routeDefinitions, type AppBarTab } from './routes'

/** The bottom bar's tab for a path (given without query text); nothing for a page without the bar. */
export function appBarTab(path: string): AppBarTab | undefined {
  const match = matchRoute(path)
  return match && routeDefinitions[match.path].tab
}
