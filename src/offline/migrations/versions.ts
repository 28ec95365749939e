export const isVersion = (text: string): boolean => /^\d+(\.\d+)+$/.test(text)

const numbers = (version: string) => version.split('.').map((part) => Number.parseInt(part, 10) || 0)

/** Whether the one version ("major.minor.patch") came out after the other. */
export function isNewer(version: string, than: string): boolean {
  const [one, other] = [numbers(version), numbers(than)]
  const place = one.findIndex((part, index) => part !== (other[index] ?? 0))
  return place >= 0 && one[place]! > (other[place] ?? 0)
}
