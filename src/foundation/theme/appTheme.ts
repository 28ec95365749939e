import { brandPalette, type ColourFamily } from '../brand/palettes'
import { createSpacing } from '../brand/spacing'

/** In units of 8 px. Line height and paddings make a whole number of units. */
export interface TextSize {
  fontSize: number
  lineHeight: number
  paddingTop?: number
  paddingBottom?: number
}

const size = (fontSize: number, lineHeight: number, paddingTop?: number, paddingBottom?: number): TextSize =>
  paddingTop === undefined ? { fontSize, lineHeight } : { fontSize, lineHeight, paddingTop, paddingBottom }

const { primary, secondary, error, ok, caution } = brandPalette
const family = ({ smidgen, light, main, dark }: ColourFamily): ColourFamily => ({
  smidgen,
  light,
  main,
  dark,
})

export const appTheme = {
  typography: {
    htmlFontSize: 8,
    small: size(1.5, 2, 0.5, 0.5),
    medium: size(1.75, 3, 0.875, 0.125),
    large: size(2, 3, 0.75, 0.25),
    xlarge: size(2.75, 4),
    xxlarge: size(4, 6, 0.625, 0.375),
    ultra: size(7.5, 9, 0.75, 0.25),
  },
  overrides: {
    MuiList: { root: { overflow: 'visible' } },
    MuiCollapse: { entered: { overflow: 'visible' } },
  },
  /** The forms engine takes its phone layouts by this. */
  platform: 'mobile',
  palette: {
    ...brandPalette,
    brand: {
      ebonyClay: family(primary),
      azureRadiance: family(secondary),
      amazonite: ok,
      mantis: { smidgen: '#E4F3DB', light: '#A2D884', main: '#7AC74F', dark: '#4AA626' },
      portlandOrange: family(error),
      lightningYellow: caution,
      mineShaft: '#212121',
      taupeGrey: '#8D8E8E',
      silver: '#C0C0C0',
      gallery: '#EEEEEE',
      alabaster: '#FAFAFA',
      white: '#FFFFFF',
    },
  },
  /** Stacking: a page on its way in or out, and modal layers. */
  depth: { route: 10, modal: 9999 },
  spacing: createSpacing(8, 8),
}

export type AppTheme = typeof appTheme

/** The form of the theme that text components read: nothing has to be completed for them. */
export const appKitTheme = appTheme
export type TextSizeName = Exclude<keyof AppTheme['typography'], 'htmlFontSize'>

const { brand, common } = appTheme.palette

/** The brand's own blue, orange and grey can't be read as small text in the sun. */
export const readable = { primary: '#006bdb', error: '#c62207', secondary: '#5d5f5f' }

/** The colours that a text may be given by name. */
export const textColors = {
  primary: brand.mineShaft,
  hint: readable.secondary,
  selected: readable.primary,
  disabled: brand.silver,
  readOnly: readable.secondary,
  error: readable.error,
  success: brand.mantis.main,
  warning: brand.lightningYellow.main,
  inherit: 'inherit',
  white: common.white,
  black: common.black,
}

export type TextColor = keyof typeof textColors
