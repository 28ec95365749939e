/*
 * Matches a path against a route pattern part by part and collects the decoded parameters.
 * `compile` turns a pattern into segments once and caches them for later calls. `split` cuts both
 * the pattern and the path, so that their indexes line up.
 */
import { RouteParam, routeDefinitions } from './routes'

export type RouteParamValues = Record<string, string>

interface Segment {
  text: string
  isParam: boolean
  isOptional: boolean
}

const compiled = new Map<string, Segment[]>()

function compile(pattern: string): Segment[] {
  let segments = compiled.get(pattern)
  if (!segments) {
    const kinds = (routeDefinitions as Record<string, { params: Record<string, RouteParam> }>)[pattern]
      ?.params
    segments = split(pattern).map((segment) => {
      const param = /^:(\w+)(\??)$/.exec(segment)
      if (!param) return { text: segment.toLowerCase(), isParam: false, isOptional: false }
      const [, name, mark] = param
      // Optional either by a "?" in the pattern or by the route's definition. The name keeps its
      // letter case, as it becomes a key of the result.
      return { text: name!, isParam: true, isOptional: !!mark || kinds?.[name!] === RouteParam.Optional }
    })
    compiled.set(pattern, segments)
  }
  return segments
}

function split(path: string): string[] {
  const inner = path.replace(/^\//, '').replace(/\/$/, '')
  return inner === '' ? [] : inner.split('/')
}

function decode(value: string): string {
  try {
    return decodeURIComponent(value)
  } catch {
    return value // a "%" typed by hand
  }
}

/**
 * The decoded parameter values when the pattern covers the whole path (without its query), else null.
 * Literal words match in any letter case, and the path may end in one "/".
 */
export function matchPattern(pattern: string, path: string): RouteParamValues | null {
  const segments = compile(pattern)
  const parts = split(path)
  // '/a//b' splits into 'a', '' and 'b' and is refused, so no parameter is ever matched by an
  // empty part.
  if (!path.startsWith('/') || parts.length > segments.length || parts.includes('')) return null

  const values: RouteParamValues = {}
  for (const [index, segment] of segments.entries()) {
    const part = parts[index]
    if (part === undefined) {
      if (!segment.isOptional) return null
    } else if (segment.isParam) {
      // Decoded only after the split, so '20T%2F25T' stays one part and gives '20T/25T'.
      values[segment.text] = decode(part)
    } else if (part.toLowerCase() !== segment.text) {
      return null
    }
  }
  return values
}
