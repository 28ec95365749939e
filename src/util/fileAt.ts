import { isStoredAt } from './isStoredAt'
import { sessionVar } from './sessionVar'

/** The paths of the files that were sent from here. */
const sentPaths = sessionVar(() => new Set<string>())
export const noteSentFile = (path: string): void => void sentPaths().add(path)

const signed = /\?\S*\bsig(nature)?=/i

/** Which file an address leads to: the path of one that was sent from here, else the address without its signature. */
export const fileAt = (address: string): string =>
  [...sentPaths()].find((path) => isStoredAt(address, path)) ??
  (signed.test(address) ? address.slice(0, address.indexOf('?')) : address)
