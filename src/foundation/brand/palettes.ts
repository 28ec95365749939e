import { kitPalette } from './kitPalette'

/** From the lightest to the darkest. */
export type Shade = 'smidgen' | 'light' | 'main' | 'dark'
export type ColourFamily = Record<Shade, string>

const shades = (smidgen: string, light: string, main: string, dark: string): ColourFamily => ({
  smidgen,
  light,
  main,
  dark,
})

const running = shades('#B3D7FC', '#4DA2F8', '#007AF5', '#004AEE')

export const orderStatus = {
  confirmed: shades('#BDE7DC', '#65C6AC', '#23AE89', '#0C8459'),
  declined: shades('#EFC1C0', '#D96E6B', '#C9302C', '#A91310'),
  invoiced: shades('#FEF3F4', '#FCE3E6', '#FAD7DB', '#F6BEC4'),
  new: shades('#C0ECF0', '#6DD4DB', '#2EC1CC', '#129EAD'),
  pending: shades('#FEDDC1', '#FCB06D', '#FA8E2F', '#F65F12'),
  'in progress': running,
  inProgress: running,
  completed: shades('#F0F0F0', '#DCDCDC', '#CDCDCD', '#AEAEAE'),
  quote: shades('#EEC9FA', '#D782F2', '#C64CED', '#A424E0'),
}

const STATUS_COLOUR_NAMES: Record<string, 'ok' | 'caution' | 'error'> = {
  approved: 'ok',
  confirmed: 'ok',
  'closed-out': 'ok',
  ok: 'ok',
  warning: 'caution',
  action: 'error',
  'needs-action': 'error',
  expired: 'error',
}

/** The colour family of a status name; "black" for every other name. */
export const getStatusColorName = (status: string): 'ok' | 'caution' | 'error' | 'black' =>
  Object.hasOwn(STATUS_COLOUR_NAMES, status) ? STATUS_COLOUR_NAMES[status] : 'black'

interface StatusColours {
  orderStatus: Record<string, ColourFamily>
  ok: ColourFamily
  caution: ColourFamily
  error: { main: string }
  common: { black: string }
}

/** The colour of a status in a palette. The shade counts for order statuses only. */
export const getStatusColor =
  (palette: StatusColours) =>
  (status: string, shade: Shade = 'main'): string => {
    if (Object.hasOwn(palette.orderStatus, status)) return palette.orderStatus[status][shade]
    const name = getStatusColorName(status)
    return name === 'black' ? palette.common.black : palette[name].main
  }

function extend<Kit extends ReturnType<typeof kitPalette>>(
  kit: Kit,
  families: Record<'primary' | 'secondary' | 'error' | 'ok' | 'caution', ColourFamily>,
) {
  const colours = {
    ...kit,
    primary: { ...kit.primary, ...families.primary },
    secondary: { ...kit.secondary, ...families.secondary },
    error: { ...kit.error, ...families.error },
    ok: families.ok,
    caution: families.caution,
    orderStatus,
  }
  return { ...colours, getStatusColor: getStatusColor(colours), getStatusColorName }
}

const current = {
  primary: shades('#BDC0C6', '#666D7B', '#242E42', '#0D121D'),
  secondary: running,
  error: shades('#FFCDC2', '#FF8970', '#FF5733', '#FF2C14'),
  ok: shades('#B5F3E7', '#53E3C6', '#09D7AE', '#02BE84'),
  caution: shades('#FFECBB', '#FFD260', '#FFBF1C', '#FF9B09'),
}

/** The colours of today's design. */
export const brandPalette = extend(
  kitPalette({
    ...current,
    text: { primary: '#212121', secondary: '#8D8E8E', hint: '#8D8E8E', disabled: '#CDCDCD' },
    background: { default: '#FAFAFA', paper: '#FFFFFF' },
    common: { black: '#212121', white: '#FFFFFF' },
    divider: '#EEEEEE',
    action: { active: '#8D8E8E', disabled: '#CDCDCD' },
  }),
  current,
)

const older = {
  primary: shades('#E5E6E8', '#666d7b', '#242e42', '#1b2333'),
  secondary: shades('#E0EFFE', '#2994ff', '#007af5', '#006edb'),
  error: shades('#FFEBE6', '#FF896E', '#ff5630', '#FF4524'),
  ok: shades('#E9FCF8', '#7FEBD4', '#48E3C1', '#38DCB3'),
  caution: shades('#FFECBB', '#FFD260', '#FFBF1C', '#FFB114'),
}
const olderKit = kitPalette(older)

/** The colours of the design before. */
export const palette = extend({ ...olderKit, text: { ...olderKit.text, disabled: '#8D8E8E' } }, older)
