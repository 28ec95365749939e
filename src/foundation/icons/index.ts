/*
 * The app's own small pictures, for the `icon` of the kit's icon element. They are part of the program, so they
 * show without a connection. No "#" stands in them: the text then serves as an address everywhere.
 */
const LIGHT_SHADE = 'rgb(192,192,192)'
const SECONDARY = 'rgb(141,142,142)'
const PRIMARY = 'rgb(0,122,245)'
const PRIMARY_TINT = 'rgb(77,162,248)'
const TERTIARY_TINT = 'rgb(102,109,123)'
const WARNING_TINT = 'rgb(255,210,96)'
const DARK = 'rgb(20,20,20)'

const picture = (width: number, height: number, ...shapes: string[]) =>
  `data:image/svg+xml;utf8,<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 ${width} ${height}' width='${width}' height='${height}'>${shapes.join('')}</svg>`
const fill = (colour: string, d: string) => `<path fill='${colour}' fill-rule='evenodd' d='${d}'/>`
const line = (colour: string, d: string, width = 2) =>
  `<path fill='none' stroke='${colour}' stroke-width='${width}' stroke-linecap='round' stroke-linejoin='round' d='${d}'/>`

const cloud = (colour: string) =>
  fill(colour, 'M7 15a4.2 4.2 0 0 1-.4-8.4A5.8 5.8 0 0 1 17.7 8 3.6 3.6 0 0 1 17.4 15z')
const rays = 'M12 1.5v2M12 20.5v2M1.5 12h2M20.5 12h2M4.6 4.6L6 6M18 18l1.4 1.4M4.6 19.4L6 18M18 6l1.4-1.4'

export const leaveRequestsIcon = picture(
  12,
  12,
  fill(SECONDARY, 'M1.2 8.2A5 5 0 0 1 8.2 1.2z'),
  line(SECONDARY, 'M4.7 4.7l6 6', 1.2),
)
export const resetApplicationIcon = picture(
  12,
  14,
  fill(SECONDARY, 'M6 2.8A5.2 5.2 0 1 1 .8 8H2a4 4 0 1 0 4-4zM6 .4v6L2.6 3.4z'),
)
/** Drawn in the colour of the element that shows it. */
export const offlineIndicatorIcon = picture(
  24,
  24,
  line('currentColor', 'M2.5 9a14 14 0 0 1 19 0M6 13a9 9 0 0 1 12 0M9.4 16.8a4.3 4.3 0 0 1 5.2 0M4 3l16 18'),
  `<circle fill='currentColor' cx='12' cy='20.4' r='1.4'/>`,
)
export const checkmarkIcon = picture(18, 14, fill(PRIMARY, 'M6 13.4L.6 8l1.9-1.9L6 9.6 15.5.1l1.9 1.9z'))
export const locationPinIcon = picture(
  10,
  14,
  fill(
    SECONDARY,
    'M5 0a5 5 0 0 0-5 5c0 3.7 5 9 5 9s5-5.3 5-9a5 5 0 0 0-5-5zm0 6.8a1.8 1.8 0 1 1 0-3.6 1.8 1.8 0 0 1 0 3.6z',
  ),
)
export const windIcon = picture(
  24,
  24,
  line(
    DARK,
    'M2.5 8.5h11a2.6 2.6 0 1 0-2.6-2.6M2.5 12.3h15.6a2.7 2.7 0 1 1-2.7 2.7M2.5 16.1h7.2a2.4 2.4 0 1 1-2.4 2.4',
  ),
)
export const stopwatchIcon = picture(
  56,
  56,
  `<circle fill='none' stroke='${LIGHT_SHADE}' stroke-width='4' cx='28' cy='32' r='19'/>`,
  line(LIGHT_SHADE, 'M22 5h12M43.5 13.5l4 4M28 32V20', 4),
)
export const weatherClearIcon = picture(
  24,
  24,
  `<circle fill='${WARNING_TINT}' cx='12' cy='12' r='5.5'/>`,
  line(WARNING_TINT, rays),
)
export const weatherCloudsIcon = picture(
  24,
  24,
  `<circle fill='${WARNING_TINT}' cx='16' cy='8' r='4'/>`,
  line(WARNING_TINT, 'M16 1.2v1M21 3.2l-.8.8M23 8.2h-1M20.8 13l-.7-.7M11.2 3.2l.7.7', 1.6),
  `<g transform='translate(-1 5)'>${cloud(TERTIARY_TINT)}</g>`,
)
export const weatherMistIcon = picture(
  24,
  24,
  line(TERTIARY_TINT, [7, 12, 17].map((y) => `M3 ${y}c2-2 4-2 6 0s4 2 6 0 4-2 6 0`).join('')),
)
export const weatherRainIcon = picture(
  24,
  24,
  cloud(TERTIARY_TINT),
  line(PRIMARY_TINT, 'M7 17.5l-1 3M10.7 17.5l-1 3M14.4 17.5l-1 3M18.1 17.5l-1 3'),
)
export const weatherSnowIcon = picture(
  24,
  24,
  [0, 60, 120, 180, 240, 300]
    .map(
      (turn) =>
        `<g transform='rotate(${turn} 12 12)'>${line(PRIMARY_TINT, 'M12 12V2.5M9.5 4.2L12 6.7l2.5-2.5', 1.6)}</g>`,
    )
    .join(''),
)
export const weatherThunderstormIcon = picture(
  24,
  24,
  cloud(TERTIARY_TINT),
  fill(TERTIARY_TINT, 'M12.8 16h-3l-1.2 4h2.2l-.8 3.5 4.4-5h-2.4z'),
  line(PRIMARY_TINT, 'M6.6 17.5l-1 3M17.8 17.5l-1 3'),
)
export const rainDropIcon = picture(
  10,
  14,
  fill(
    SECONDARY,
    'M5 0S0 5.6 0 9a5 5 0 0 0 10 0c0-3.4-5-9-5-9zM8.2 9A3.2 3.2 0 0 1 5 12.2v-1A2.2 2.2 0 0 0 7.2 9z',
  ),
)

const WEATHER: Record<string, string> = {
  Clouds: weatherCloudsIcon,
  Rain: weatherRainIcon,
  Drizzle: weatherRainIcon,
  Thunderstorm: weatherThunderstormIcon,
  Snow: weatherSnowIcon,
  ...Object.fromEntries(
    ['Mist', 'Smoke', 'Haze', 'Fog', 'Sand', 'Dust', 'Ash', 'Squall', 'Tornado'].map((name) => [
      name,
      weatherMistIcon,
    ]),
  ),
}

/** The picture of a reading's condition, as the weather service names it; the sun for every other name. */
export const weatherConditionIcon = (condition?: string | null): string =>
  condition && Object.hasOwn(WEATHER, condition) ? WEATHER[condition] : weatherClearIcon
