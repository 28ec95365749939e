import type { MouseEvent } from 'react'
import { useOneAtATime } from '#/foundation/hooks'
import { readable, tss } from '#/foundation/theme'
import { Icon } from './Icon'
import type { IconName } from './iconPictures'
import { Typography } from './Typography'

export interface GlobalButtonProps {
  /** Already translated. */
  buttonText: string
  /** Before the text. */
  icon?: IconName
  /** As long as what it has begun runs, further taps do nothing, whatever the button looks like. */
  onClick?: () => unknown
  variant?: 'filled' | 'outline' | 'ghost'
  color?: 'primary' | 'secondary' | 'tertiary' | 'error'
  size?: 'large' | 'xlarge'
  fullWidth?: boolean
  /** The button reaches out, so that its text lines up with the content's edge. */
  noSidePadding?: boolean
  noVerticalPadding?: boolean
  isDisabled?: boolean
  dataTestId?: string
}

type Look = Required<Pick<GlobalButtonProps, 'variant' | 'color' | 'isDisabled'>>

/** The text button of the first generation. A disabled one can still be focused. */
export function GlobalButton({
  buttonText,
  icon,
  onClick,
  variant = 'filled',
  color = 'primary',
  size = 'large',
  fullWidth = false,
  noSidePadding = false,
  noVerticalPadding = false,
  isDisabled = false,
  dataTestId = 'global-button-component',
}: GlobalButtonProps) {
  const { classes, cx } = useStyles({ variant, color, isDisabled })

  const oneAtATime = useOneAtATime()
  const tap = (event: MouseEvent) => {
    if (isDisabled || !onClick) return
    event.preventDefault()
    event.stopPropagation()
    void oneAtATime(onClick)
  }

  return (
    <button
      type="button"
      className={cx(
        classes.button,
        fullWidth && classes.fullWidth,
        noSidePadding && classes.noSidePadding,
        noVerticalPadding && classes.noVerticalPadding,
      )}
      aria-disabled={isDisabled}
      data-testid={dataTestId}
      onClick={tap}
    >
      {icon && <Icon name={icon} />}
      <Typography size={size} noPadding dataTestId="global-component-description">
        {buttonText}
      </Typography>
    </button>
  )
}

const useStyles = tss
  .withName('GlobalButton')
  .withParams<Look>()
  .create(({ theme, variant, color, isDisabled }) => {
    const { brand } = theme.palette
    const [own, pressed] = isDisabled
      ? [brand.silver, brand.silver]
      : {
          primary: [readable.primary, brand.azureRadiance.light],
          secondary: [readable.secondary, brand.mineShaft],
          tertiary: [brand.white, brand.gallery],
          error: [readable.error, brand.portlandOrange.light],
        }[color]
    const looks = {
      filled: {
        color: brand.white,
        background: own,
        borderColor: 'transparent',
        '&:active': { background: pressed },
      },
      outline: {
        color: own,
        background: 'transparent',
        borderColor: own,
        '&:active': isDisabled ? {} : { color: brand.white, background: pressed },
      },
      ghost: {
        color: own,
        background: 'transparent',
        borderColor: 'transparent',
        '&:active': { color: pressed },
      },
    }
    const { unitToRem } = theme.spacing
    return {
      button: {
        display: 'inline-flex',
        gap: unitToRem(1),
        alignItems: 'center',
        justifyContent: 'center',
        minWidth: 0,
        minHeight: unitToRem(6),
        padding: `${unitToRem(1)} ${unitToRem(2)}`,
        fontFamily: 'inherit',
        fontWeight: 500,
        overflowWrap: 'break-word',
        border: '1px solid',
        borderRadius: 4,
        cursor: isDisabled ? 'default' : 'pointer',
        WebkitTapHighlightColor: 'transparent',
        ...looks[variant],
      },
      fullWidth: { width: '100%' },
      noSidePadding: { marginLeft: unitToRem(-2), marginRight: unitToRem(-2) },
      noVerticalPadding: { paddingTop: 0, paddingBottom: 0 },
    }
  })
