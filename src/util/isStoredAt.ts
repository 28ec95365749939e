function decoded(address: string): string {
  try {
    return decodeURIComponent(address)
  } catch {
    // Somebody has typed it.
    return address
  }
}

/** A stored file's address tells the path under which it was sent. */
export const isStoredAt = (address: string | null | undefined, path: string | null | undefined): boolean =>
  path ? !!address && decoded(address).includes(path) : !address
