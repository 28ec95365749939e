/*
 * How things are styled here:
 * - A component has a plain CSS file of its name beside it, imported by it; its classes begin with the component's
 *   name. Colours, the look's shadow and corner radius are read from the variables in styles/themeVariables.css
 *   (`--ion-color-…`, `--app-…`), never written out. Before writing a rule, look at /look.html: texts, buttons, rows
 *   and chips have their classes in styles/.
 * - Only the older components, which read sizes and colours from the theme or take a `classes` map, have a sheet:
 *   `tss.create(({ theme }) => …)`.
 * - 1 rem is 8 px, one unit of the design.
 * - The older kit's parts (@mui/material) come from ./olderKit, which brings their theme.
 */
export { appTheme, appTheme as default, appKitTheme, readable, textColors } from './appTheme'
export type { AppTheme, TextColor, TextSize, TextSizeName } from './appTheme'
export { useAppTheme } from './ThemeContext'
export { createStyles, tss, withStyles, type Classes } from './sheets'
export { ThemeRoot } from './ThemeRoot'
