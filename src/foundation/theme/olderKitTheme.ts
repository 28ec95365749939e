import { createTheme } from '@mui/material/styles'
import { appTheme, readable } from './appTheme'
import { olderKitSlot } from './olderKitSlot'

const { palette, spacing, typography } = appTheme
const { azureRadiance, ebonyClay, mantis, lightningYellow } = palette.brand

/**
 * The older kit's full theme. It sizes its texts for the 8 px root by itself.
 * No `defaultProps` here: the kit reads them only from its own provider, which is not in use.
 */
olderKitSlot.$$material = createTheme({
  palette: {
    primary: { ...azureRadiance, main: readable.primary },
    secondary: ebonyClay,
    error: { main: readable.error },
    warning: lightningYellow,
    success: mantis,
    text: { ...palette.text, secondary: readable.secondary },
    background: palette.background,
    common: palette.common,
    divider: palette.divider,
  },
  typography: { htmlFontSize: typography.htmlFontSize, fontFamily: 'Montserrat, Roboto, sans-serif' },
  spacing: spacing.unit,
  components: {
    MuiList: { styleOverrides: { root: { overflow: 'visible' } } },
    MuiCollapse: { styleOverrides: { entered: { overflow: 'visible' } } },
    MuiButton: { styleOverrides: { root: { minHeight: 44, textTransform: 'none' } } },
  },
})
