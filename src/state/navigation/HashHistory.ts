import { getHashPath } from './hashPath'

export type HistoryAction = 'PUSH' | 'REPLACE' | 'POP'

export interface HistoryLocation {
  pathname: string
  /** The query text with its "?", or an empty text. */
  search: string
}

type HistoryListener = (location: HistoryLocation, action: HistoryAction) => void

/** The page's own history, with the app's path after the "#" of the address. */
export class HashHistory {
  action: HistoryAction = 'POP'
  private listeners = new Set<HistoryListener>()

  constructor() {
    // Comes for a step back or forward and for an address changed by hand, never for push and replace.
    window.addEventListener('popstate', this.onPopState)
  }

  get location(): HistoryLocation {
    const path = getHashPath() || '/'
    const at = path.indexOf('?')
    return at < 0 ? { pathname: path, search: '' } : { pathname: path.slice(0, at), search: path.slice(at) }
  }

  push(path: string): void {
    window.history.pushState(null, '', `#${path}`)
    this.tell('PUSH')
  }

  replace(path: string): void {
    window.history.replaceState(null, '', `#${path}`)
    this.tell('REPLACE')
  }

  /** After a step back that didn't count; nobody is told. */
  putBack(path: string): void {
    window.history.pushState(null, '', `#${path}`)
  }

  /** Another address for what is shown already; nobody is told. */
  rename(path: string): void {
    window.history.replaceState(null, '', `#${path}`)
  }

  /** Gives the function that ends the listening. */
  listen(listener: HistoryListener): () => void {
    this.listeners.add(listener)
    return () => void this.listeners.delete(listener)
  }

  dispose(): void {
    window.removeEventListener('popstate', this.onPopState)
  }

  private onPopState = (): void => this.tell('POP')

  private tell(action: HistoryAction): void {
    this.action = action
    for (const listener of this.listeners) listener(this.location, action)
  }
}
