import { redactPath } from './redactPath'

/** The path and query after the first "#" of the page's address, if it has one. */
export function getHashPath(): string | undefined {
  const { href } = window.location
  const at = href.indexOf('#')
  return at < 0 ? undefined : href.slice(at + 1)
}

/** The same as analytics events name a place: without its leading "/" and without secrets. */
export function getHashRoute(): string {
  return redactPath(getHashPath() ?? '').slice(1)
}

/** The page's whole address, fit for logs and analytics. */
export function getShownAddress(): string {
  const { origin, pathname } = window.location
  return `${origin}${pathname}#${redactPath(getHashPath() ?? '/')}`
}
