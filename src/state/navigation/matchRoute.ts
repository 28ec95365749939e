import type { HashHistory, HistoryLocation } from './HashHistory'
import { matchPattern } from './matchPattern'
import { routeDefinitions, type RouteParams, type RoutePattern } from './routes'

export interface RouteMatch<Pattern extends RoutePattern = RoutePattern> {
  isExact: boolean
  /** The values found in the path; an absent optional parameter has no entry. */
  params: RouteParams<Pattern, string>
  path: Pattern
  url: string
  name?: string
}

/** What the screen of a route is given: `({ match }: RouteProps<'/form/:id'>)` finds the id in `match.params`. */
export interface RouteProps<Pattern extends RoutePattern = RoutePattern> {
  match: RouteMatch<Pattern>
  location: HistoryLocation
  history: HashHistory
}

/** The route that shows a path (given without query text), if there is one. */
export function matchRoute(path: string): RouteMatch | undefined {
  for (const route of Object.values(routeDefinitions)) {
    const params = matchPattern(route.path, path)
    if (params) return { isExact: true, params, path: route.path, url: path, name: route.name }
  }
}
