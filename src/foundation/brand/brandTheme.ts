/*
 * Builds two plain theme objects from the same base of columns, font and spacing. The named one
 * carries text styles that went through MUI's createTheme, the default export only a font and its
 * root size. Their palettes and breakpoints differ too, so the two can't be exchanged freely.
 */
import { createTheme } from '@mui/material/styles'
import { brandPalette, palette } from './palettes'
import { createSpacing } from './spacing'

const fontFamily = 'Montserrat, Roboto, sans-serif'
const htmlFontSize = 16
/**
 * Sizes are written in pixels and given out relative to the root font: 14 becomes 0.875rem.
 */
const rem = (pixels: number) => `${pixels / htmlFontSize}rem`

/**
 * Goes through createTheme to get MUI's helpers, such as `up` and `keys`, along with the plain
 * widths.
 */
const breakpoints = (values: Record<'xs' | 'sm' | 'md' | 'lg' | 'xl', number>) =>
  createTheme({ breakpoints: { values } }).breakpoints

/** `up` moves the text up by that many pixels, a negative number down. */
const text = (tone: 'primary' | 'secondary', fontSize: number, lineHeight: number, up: number) => ({
  color: brandPalette.text[tone],
  fontSize: rem(fontSize),
  lineHeight: rem(lineHeight),
  position: 'relative' as const,
  top: up ? rem(-up) : '0px',
})

/**
 * An `up` of -4 gives a top of 0.25rem, so the text sits 4 pixels lower.
 */
const small = { ...text('secondary', 12, 16, -4), paddingBottom: rem(8) }

const textStyles = {
  body1: text('primary', 14, 24, 1),
  body2: text('secondary', 14, 24, 1),
  button: small,
  caption: small,
  display1: text('primary', 32, 48, 3),
  display2: text('secondary', 32, 48, 3),
  display3: text('secondary', 60, 72, 0),
  display4: text('secondary', 60, 72, 0),
  headline: text('primary', 22, 32, -1),
  title: text('primary', 22, 32, -1),
  subheading: text('secondary', 16, 24, 1),
}

/**
 * All three are equal, so light and medium text look no different from regular.
 */
const weights = { fontWeightLight: 500, fontWeightRegular: 500, fontWeightMedium: 500 }
const { typography } = createTheme({
  typography: { fontFamily, htmlFontSize, fontSize: 16, ...weights, ...textStyles },
})

/**
 * Spread into both themes, which therefore share one `overrides` object and one `spacing`.
 */
const shared = {
  columns: 16,
  platform: 'web',
  fontFamily,
  overrides: {},
  spacing: createSpacing(htmlFontSize),
}

/** For hosts of the forms engine, whose pages have a root font of 16 px; the app's screens take `appTheme`. */
export const brandTheme = {
  ...shared,
  palette: brandPalette,
  typography: typography as typeof typography & typeof textStyles,
  breakpoints: breakpoints({ xs: 0, sm: 480, md: 960, lg: 1280, xl: 1920 }),
}

/** Its older sibling, without text styles. */
const defaultTheme = {
  ...shared,
  palette,
  typography: { fontFamily, htmlFontSize },
  breakpoints: breakpoints({ xs: 0, sm: 376, md: 769, lg: 1281, xl: 1921 }),
}
/**
 * Whoever imports the default gets this theme and not brandTheme.
 */
export default defaultTheme
