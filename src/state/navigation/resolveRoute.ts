import { RouteParam, routeDefinitions, type RouteParams, type RoutePattern } from './routes'

export type RouteValue = string | number | readonly (string | number)[] | null | undefined
export type RouteValues = Readonly<Record<string, RouteValue>>

/** The values of a pattern's parameters and whatever follows them; they can be left out where none is required. */
export type RouteArguments<Pattern extends RoutePattern, More extends unknown[] = []> =
  Record<never, never> extends RouteParams<Pattern, RouteValue>
    ? [params?: RouteParams<Pattern, RouteValue>, ...More]
    : [params: RouteParams<Pattern, RouteValue>, ...More]

/** The path of a pattern with its parameters filled in; the query text is given without its "?". */
export function resolveRoute(pattern: RoutePattern, params: RouteValues = {}, query = ''): string {
  const route = routeDefinitions[pattern]
  if (!route) throw new Error(`No route "${pattern}"`)
  let path: string = pattern
  for (const [name, kind] of Object.entries(route.params)) {
    const value = String(params[name] || '')
    if (!value && kind === RouteParam.Required) {
      throw new Error(`Missing parameter "${name}" on path "${pattern}"`)
    }
    const encoded = encodeURIComponent(value).replaceAll('%2C', ',')
    path = path.replace(new RegExp(`:${name}\\b\\??`), () => encoded)
  }
  return query ? `${path}?${query}` : path
}
