import { matchRoute } from './matchRoute'
import { routeDefinitions } from './routes'

/** The path as logs, analytics and storage may see it: a secret value gives way to its name. */
export function redactPath(path: string): string {
  const match = matchRoute(path.split('?')[0]!)
  const secrets = match && routeDefinitions[match.path].secretParams
  if (!secrets) return path
  const shown = path.split('/')
  return match.path
    .split('/')
    .map((segment, index) => (secrets.includes(segment.slice(1)) ? segment : shown[index]))
    .join('/')
}
