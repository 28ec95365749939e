import type { PageKey } from './storageKeys'

/** The page's own storage: small texts that must be there at once. */
export const browserLocalStorage = {
  getItem: (key: PageKey): string | null => localStorage.getItem(key),
  setItem: (key: PageKey, text: string): void => localStorage.setItem(key, text),
  removeItem: (key: PageKey): void => localStorage.removeItem(key),
  clear: (): void => localStorage.clear(),
}
