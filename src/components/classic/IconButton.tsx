/*
 * Wraps an `Icon` in a native button, which brings keyboard focus, the disabled state and a spoken
 * name. The click handler and the test id sit on the button and not on the icon inside it. The
 * handler receives the mouse event, so a caller can stop it from reaching what lies around the
 * button.
 */
import type { MouseEvent } from 'react'
import { tss, type TextColor } from '#/foundation/theme'
import { Icon, type IconProps } from './Icon'

export interface IconButtonProps {
  name: IconProps['name']
  /** Read out where the picture can't be seen; the icon's name without it. */
  label?: string
  /**
   * Without it the icon takes its own default, `large`; the button's minimum of 6 spacing units
   * stays the same either way.
   */
  size?: IconProps['size']
  color?: TextColor
  isDisabled?: boolean
  className?: string
  dataTestId?: string
  onClick?: (event: MouseEvent) => void
}

/** An icon to tap, wide enough for a gloved finger whatever its size. */
export function IconButton({
  name,
  label,
  size,
  color,
  isDisabled = false,
  className,
  dataTestId,
  onClick,
}: IconButtonProps) {
  const { classes, cx } = useStyles()
  return (
    <button
      type="button"
      className={cx(classes.button, className)}
      disabled={isDisabled}
      aria-label={label ?? name}
      data-testid={dataTestId}
      onClick={onClick}
    >
      <Icon name={name} size={size} color={color} />
    </button>
  )
}

const useStyles = tss.withName('IconButton').create(({ theme }) => ({
  button: {
    display: 'inline-flex',
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: theme.spacing.unitToRem(6),
    minHeight: theme.spacing.unitToRem(6),
    padding: 0,
    color: 'inherit',
    background: 'none',
    border: 0,
    borderRadius: '50%',
    cursor: 'pointer',
    WebkitTapHighlightColor: 'transparent',
    '&:active': { background: 'rgb(0 0 0 / 8%)' },
    '&:disabled': { cursor: 'default', background: 'none' },
  },
}))
