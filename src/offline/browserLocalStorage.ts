/** The page's own storage: small texts that must be there at once. */
export const browserLocalStorage = {
  getItem: (key: string): string | null => localStorage.getItem(key),
  setItem: (key: string, text: string): void => localStorage.setItem(key, text),
  removeItem: (key: string): void => localStorage.removeItem(key),
  clear: (): void => localStorage.clear(),
}
