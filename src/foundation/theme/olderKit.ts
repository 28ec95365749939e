/** The older kit's parts, with their theme. Only what a screen shows comes with it; add the part that you miss. */
import './olderKitTheme'

export { default as Button, type ButtonProps } from '@mui/material/Button'
export { default as CircularProgress } from '@mui/material/CircularProgress'
export { default as Collapse } from '@mui/material/Collapse'
export { default as Dialog, type DialogProps } from '@mui/material/Dialog'
export { default as DialogActions } from '@mui/material/DialogActions'
export { default as DialogContent } from '@mui/material/DialogContent'
export { default as DialogTitle } from '@mui/material/DialogTitle'
export { default as SvgIcon, type SvgIconProps } from '@mui/material/SvgIcon'
export { default as TextField, type TextFieldProps } from '@mui/material/TextField'
export { default as Tooltip, type TooltipProps } from '@mui/material/Tooltip'
