/** A stored file's address tells the path under which it was sent. */
export const isStoredAt = (address: string | null | undefined, path: string | null | undefined): boolean =>
  path ? !!address && decodeURIComponent(address).includes(path) : !address
