/** A background of any colour that a tenant has chosen, and a text colour that can be read on it. */
export const readableOn = (background: string) => ({
  background,
  color: isDark(background) ? '#fff' : '#212121',
})

function isDark(color: string): boolean {
  const hex = /^#([0-9a-f]{6})$/i.exec(color)?.[1]
  if (!hex) return false
  const [red, green, blue] = [0, 2, 4].map((at) => parseInt(hex.slice(at, at + 2), 16))
  return red! * 0.299 + green! * 0.587 + blue! * 0.114 < 150
}
