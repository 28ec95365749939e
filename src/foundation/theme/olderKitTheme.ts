import { createTheme } from '@mui/material/styles'
import { appTheme } from './appTheme'
import { olderKitSlot } from './olderKitSlot'

const { palette, spacing, typography } = appTheme
const { azureRadiance, ebonyClay, mantis, lightningYellow } = palette.brand

/**
 * The older kit's full theme. It sizes its texts for the 8 px root by itself.
 * No `defaultProps` here: the kit reads them only from its own provider, which is not in use.
 */
olderKitSlot.$$material = createTheme({
  palette: {
    primary: azureRadiance,
    secondary: ebonyClay,
    // The brand's own orange and grey can't be read as small text in the sun.
    error: { main: '#c62207' },
    warning: lightningYellow,
    success: mantis,
    text: { ...palette.text, secondary: '#5d5f5f' },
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
