/** The path and query after the first "#" of the page's address, if it has one. */
export function getHashPath(): string | undefined {
  const { href } = window.location
  const at = href.indexOf('#')
  return at < 0 ? undefined : href.slice(at + 1)
}

/** The same without its leading "/", as analytics events name a place. */
export function getHashRoute(): string {
  return window.location.hash.slice(2)
}
