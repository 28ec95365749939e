const imperialLanguages = ['en-us', 'es', 'es-us']

/** By the first of the languages that the device's owner prefers. */
const isImperial = () =>
  imperialLanguages.includes((navigator.languages?.[0] ?? navigator.language).toLowerCase())

export function temperature(celsius: number | null): string {
  if (celsius === null) return ''
  return isImperial() ? `${Math.round((celsius * 9) / 5 + 32)} °F` : `${Math.round(celsius)} °C`
}

export function rainfall(millimetres: number | null): string {
  const [perUnit, unit] = isImperial() ? [25.4, 'in'] : [1, 'mm']
  return `${millimetres ? (millimetres / perUnit).toFixed(2) : 0} ${unit}`
}
