/*
 * Wraps the older kit's button in the variants of the design system. The sheet made by `styles`
 * reaches the component as `classes`; flags such as the gutters, icons and `noText` become class
 * names that the sheet's nested selectors answer to. The children sit in a label span of their
 * own, because icons are positioned against it. Around the finished button comes a spinner frame
 * or a tooltip, or nothing.
 */
import type { AppTheme } from '../theme/appTheme'
import {
  Button as KitButton,
  type ButtonProps as KitButtonProps,
  CircularProgress,
  Tooltip,
  type TooltipProps,
} from '../theme/olderKit'
import { createStyles, withStyles, type Classes } from '../theme/sheets'

/**
 * The kit's own `variant` and `classes` are left out because both are redefined here with other
 * values.
 */
export interface ButtonProps extends Omit<KitButtonProps, 'variant' | 'classes'> {
  variant?: 'primary' | 'secondary' | 'tertiary' | 'dropdown'
  /** A primary button in its pressed look. */
  active?: boolean
  /** On a tertiary button only. */
  border?: boolean
  /**
   * `gutterAround` is the same as left and right together; above and below there is no margin.
   */
  gutterLeft?: boolean
  gutterRight?: boolean
  gutterAround?: boolean
  /**
   * The icon flags bring no icon. They make room at that side and move an svg among the children
   * there.
   */
  iconLeft?: boolean
  iconRight?: boolean
  /**
   * Gives the button equal height and least width, for a lone icon.
   */
  noText?: boolean
  noPadding?: boolean
  /**
   * Also disables the button, so it can't be pressed again while the spinner turns.
   */
  loading?: boolean
  toolTipProps?: Omit<TooltipProps, 'children'>
  /** Further parts of the kit's button. */
  classes?: Record<string, string>
}

/**
 * Serves the types and the running code: Button keeps these names away from the kit's `classes`. A
 * rule added to the sheet has to be listed here too.
 */
const rules = [
  'root',
  'label',
  'primary',
  'secondary',
  'tertiary',
  'tertiaryBorder',
  'dropdown',
  'dropdownLabel',
  'gutterLeft',
  'gutterRight',
  'frame',
  'spinner',
  'fullWidth',
] as const
type Rule = (typeof rules)[number]

/**
 * Just the parts of the theme that the sheet reads; a theme without a regular weight gets 500.
 */
type ButtonTheme = Pick<AppTheme, 'spacing' | 'palette'> & {
  typography: AppTheme['typography'] & { fontWeightRegular?: number }
}

export const styles = ({ spacing: { unitToRem: units }, palette, typography }: ButtonTheme) => {
  const { secondary, grey, common } = palette
  // The svg is taken out of the flow, so the padding has to keep its room. For example, ('left',
  // 4, 1) pads the left by 4 units and puts the icon 1 unit from that edge. It relies on the label
  // being positioned.
  const iconBeside = (side: 'left' | 'right', room: number, inset: number) => ({
    [`padding${side === 'left' ? 'Left' : 'Right'}`]: units(room),
    '& > svg': { position: 'absolute' as const, [side]: units(inset) },
  })
  // The bottom padding of the root is 2px less than the top one, which sets the text slightly
  // lower. Modifiers such as '&.icon-left' need both classes on the same element, and by that they
  // outrank the plain paddings of root and primary.
  return createStyles<Rule>({
    root: {
      backgroundColor: common.white,
      borderRadius: 2,
      color: secondary.main,
      fontSize: units(1.5),
      fontWeight: typography.fontWeightRegular ?? 500,
      lineHeight: units(2),
      minHeight: units(4),
      minWidth: 0,
      padding: `${units(1)} ${units(2)} calc(${units(1)} - 2px)`,
      textTransform: 'none',
      transition: 'color 250ms ease-out, background-color 250ms ease-out',
      '& *': { textTransform: 'none' },
      '& svg': { width: units(2), height: units(2), fontSize: units(2) },
      '&.icon-left': { paddingLeft: units(1) },
      '&.icon-right': { paddingRight: units(1) },
      '&.no-text': { height: units(4), minWidth: units(4), padding: units(1), '& svg': { margin: 0 } },
      '&.no-padding': { padding: 0, minWidth: units(1) },
    },
    label: {
      position: 'relative',
      display: 'inline-flex',
      alignItems: 'center',
      justifyContent: 'center',
      maxWidth: '100%',
      overflow: 'hidden',
      textOverflow: 'ellipsis',
      whiteSpace: 'nowrap',
      '&.icon-left': iconBeside('left', 3, 0),
      '&.icon-right': iconBeside('right', 3, 0),
      '&.primary.icon-left': iconBeside('left', 4, 1),
      '&.primary.icon-right': iconBeside('right', 4, 1),
    },
    primary: {
      border: `1px solid ${secondary.main}`,
      paddingLeft: units(4),
      paddingRight: units(4),
      '&.icon-left': { paddingLeft: units(2) },
      '&.icon-right': { paddingRight: units(2) },
      '&:hover, &.active': { backgroundColor: secondary.main, color: common.white },
      '&:disabled': { borderColor: grey[100], color: grey[200] },
    },
    secondary: {
      '&:hover': { backgroundColor: common.white, color: secondary.dark },
      '&:disabled': { color: grey[200] },
    },
    tertiary: {
      backgroundColor: 'transparent',
      color: grey[600],
      '&:hover': { backgroundColor: 'transparent', color: grey[900] },
      '&:disabled': { color: grey[200] },
    },
    tertiaryBorder: {
      border: `1px solid ${grey[600]}`,
      '&:hover': { borderColor: grey[900] },
      '&:disabled': { borderColor: grey[100] },
    },
    dropdown: {
      border: `1px solid ${grey[600]}`,
      color: grey[600],
      '&:hover': { backgroundColor: common.white, color: grey[900], borderColor: grey[900] },
    },
    dropdownLabel: { width: '100%', justifyContent: 'space-between' },
    gutterLeft: { marginLeft: units(1) },
    gutterRight: { marginRight: units(1) },
    frame: { position: 'relative', display: 'inline-block' },
    spinner: { position: 'absolute', top: 'calc(50% - 12px)', left: 'calc(50% - 12px)' },
    fullWidth: { width: '100%' },
  })
}

/**
 * Drops false, undefined and empty entries, so conditions can be written inline: names('a', false,
 * 'b') gives 'a b'.
 */
const names = (...given: (string | false | undefined)[]) => given.filter(Boolean).join(' ')

/** The design system's button. Callers take the default export, which brings the sheet. */
export function Button({
  variant = 'secondary',
  active,
  border,
  gutterLeft,
  gutterRight,
  gutterAround,
  iconLeft,
  iconRight,
  noText,
  noPadding,
  loading,
  disabled,
  toolTipProps,
  fullWidth,
  classes,
  className,
  children,
  ...rest
}: ButtonProps & { classes: Classes<Rule> }) {
  // On another variant the border is left out and the console tells the developer; the button
  // still renders.
  const bordered = border && variant === 'tertiary'
  if (border && !bordered) console.error('Property border used on non Tertiary button variant is a noop')

  // Goes on both the button and its label, as the sheet has icon rules for each: the outer padding
  // shrinks while the label makes room.
  const icons = [iconLeft && 'icon-left', iconRight && 'icon-right']
  // The sheet's own rules are applied through className, and only the remaining parts go to the
  // kit. With root, spinner and startIcon given, the kit gets startIcon alone.
  const button = (
    <KitButton
      {...rest}
      classes={Object.fromEntries(
        Object.entries(classes).filter(([part]) => !(rules as readonly string[]).includes(part)),
      )}
      className={names(
        classes.root,
        classes[variant],
        bordered && classes.tertiaryBorder,
        (gutterAround || gutterLeft) && classes.gutterLeft,
        (gutterAround || gutterRight) && classes.gutterRight,
        active && 'active',
        noText && 'no-text',
        ...icons,
        noPadding && 'no-padding',
        className,
      )}
      disabled={disabled || loading}
      disableRipple={variant !== 'primary'}
      fullWidth={fullWidth}
    >
      <span
        className={names(classes.label, variant, ...icons, variant === 'dropdown' && classes.dropdownLabel)}
      >
        {children}
      </span>
    </KitButton>
  )

  // Loading is looked at first, so a button with toolTipProps shows no tooltip meanwhile. The
  // frame is the positioned parent of the spinner, whose offsets of 12px are half its size of 24.
  // It takes the full width itself, or a full-width button would fill only an inline box.
  if (loading)
    return (
      <div className={names(classes.frame, fullWidth && classes.fullWidth)}>
        {button}
        <CircularProgress
          className={classes.spinner}
          size={24}
          sx={{ color: ({ palette }) => (variant === 'tertiary' ? palette.grey[600] : palette.primary.main) }}
        />
      </div>
    )
  // The div receives the pointer events for the tooltip, since a disabled button fires none.
  if (toolTipProps)
    return (
      <Tooltip {...toolTipProps}>
        <div>{button}</div>
      </Tooltip>
    )
  return button
}

/**
 * The bare Button needs `classes` from its caller; here withStyles provides them from the sheet.
 */
export default withStyles(styles)(Button)
