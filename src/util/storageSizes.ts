const inKB = (size: number) => `${size.toFixed(2)} KB`

/** How full the page's own local storage is, in all and by key. */
export function storageSizes(): { totalSizeKB: string; keySizes: Record<string, string> } {
  const sizes = Object.entries(window.localStorage).map(
    ([key, value]) => [key, (2 * (key.length + String(value).length)) / 1024] as const,
  )
  return {
    totalSizeKB: inKB(sizes.reduce((total, [, size]) => total + size, 0)),
    keySizes: Object.fromEntries(sizes.map(([key, size]) => [key, inKB(size)])),
  }
}
