/** Sizes in units of the design, written in rem for a page with the given root font size. */
export function createSpacing(htmlFontSize = 16, unit = 8) {
  const unitToRem = (units: number) => `${(units * unit) / htmlFontSize}rem`
  return {
    htmlFontSize,
    unit,
    small: unitToRem(1),
    medium: unitToRem(2),
    large: unitToRem(3),
    xlarge: unitToRem(4),
    unitToRem,
  }
}
