import { matchPattern, type RouteParamValues } from './matchPattern'
import { routeDefinitions, type RoutePattern } from './routes'

export interface RouteMatch {
  isExact: boolean
  /** The values found in the path; an absent optional parameter has no entry. */
  params: RouteParamValues
  path: RoutePattern
  url: string
  name?: string
}

/** The route that shows a path (given without query text), if there is one. */
export function matchRoute(path: string): RouteMatch | undefined {
  for (const route of Object.values(routeDefinitions)) {
    const params = matchPattern(route.path, path)
    if (params) return { isExact: true, params, path: route.path, url: path, name: route.name }
  }
}
