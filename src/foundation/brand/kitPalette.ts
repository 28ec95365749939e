/*
 * What the older kit's palette builder gives, as plain data: the first script needs the colours and not the kit.
 * palettes.test.ts holds it against the kit itself.
 */
export interface Shades {
  light: string
  /**
   * The only shade that decides the contrast text.
   */
  main: string
  dark: string
}
export interface Family extends Shades {
  /**
   * Derived from `main` by `family`, so callers don't pass it.
   */
  contrastText: string
}

interface Inputs {
  primary: Shades
  secondary: Shades
  error: Shades
  /**
   * Goes over the defaults below. `hint` has no default and is in the palette only when given
   * here.
   */
  text?: { primary: string; secondary: string; hint: string; disabled: string }
  background?: { default: string; paper: string }
  common?: { black: string; white: string }
  divider?: string
  action?: { active: string; disabled: string }
}

/**
 * Both the default text colour and the dark choice of getContrastText.
 */
const DARK_TEXT = 'rgba(0, 0, 0, 0.87)'

/**
 * The A shades repeat 100, 200, 400 and 700.
 */
const grey = {
  50: '#fafafa',
  100: '#f5f5f5',
  200: '#eeeeee',
  300: '#e0e0e0',
  400: '#bdbdbd',
  500: '#9e9e9e',
  600: '#757575',
  700: '#616161',
  800: '#424242',
  900: '#212121',
  A100: '#f5f5f5',
  A200: '#eeeeee',
  A400: '#bdbdbd',
  A700: '#616161',
}

/** White on a background that gives it a contrast of 3 to 1, else a near black. Takes a colour as #rgb or #rrggbb. */
export function getContrastText(background: string): string {
  const hex = background.slice(1)
  // Short colours are doubled digit by digit, so #fa0 is read as ff, aa, 00.
  const pairs = hex.length === 3 ? [...hex].map((digit) => digit + digit) : (hex.match(/../g) ?? [])
  const [red, green, blue] = pairs.map((pair) => {
    // Undoes the sRGB curve, since luminance has to be summed from linear light.
    const part = parseInt(pair, 16) / 255
    return part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  })
  const luminance = 0.2126 * red + 0.7152 * green + 0.0722 * blue
  // Black has luminance 0 and gives 1.05 / 0.05 = 21, so white text; white gives 1.05 / 1.05 = 1,
  // so dark text. The turning point is a luminance of 0.3.
  return 1.05 / (luminance + 0.05) >= 3 ? '#fff' : DARK_TEXT
}

const family = (shades: Shades): Family => ({ ...shades, contrastText: getContrastText(shades.main) })

/**
 * Primary, secondary and error must be given, while warning, info and success are fixed. The
 * remaining groups are merged key by key with the caller's values last, so passing only part of a
 * group's defaults keeps the others.
 */
export function kitPalette({ primary, secondary, error, ...own }: Inputs) {
  return {
    mode: 'light' as const,
    primary: family(primary),
    secondary: family(secondary),
    error: family(error),
    warning: family({ light: '#ff9800', main: '#ed6c02', dark: '#e65100' }),
    info: family({ light: '#03a9f4', main: '#0288d1', dark: '#01579b' }),
    success: family({ light: '#4caf50', main: '#2e7d32', dark: '#1b5e20' }),
    grey,
    text: {
      primary: DARK_TEXT,
      secondary: 'rgba(0, 0, 0, 0.6)',
      disabled: 'rgba(0, 0, 0, 0.38)',
      ...own.text,
    },
    background: { paper: '#fff', default: '#fff', ...own.background },
    common: { black: '#000', white: '#fff', ...own.common },
    divider: own.divider ?? 'rgba(0, 0, 0, 0.12)',
    action: {
      active: 'rgba(0, 0, 0, 0.54)',
      hover: 'rgba(0, 0, 0, 0.04)',
      hoverOpacity: 0.04,
      selected: 'rgba(0, 0, 0, 0.08)',
      selectedOpacity: 0.08,
      disabled: 'rgba(0, 0, 0, 0.26)',
      disabledBackground: 'rgba(0, 0, 0, 0.12)',
      disabledOpacity: 0.38,
      focus: 'rgba(0, 0, 0, 0.12)',
      focusOpacity: 0.12,
      activatedOpacity: 0.12,
      ...own.action,
    },
    getContrastText,
  }
}
