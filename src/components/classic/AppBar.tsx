import { isValidElement, type ReactElement } from 'react'
import { readable, type TextColor, tss } from '#/foundation/theme'
import { appBarHeight } from './appBarHeight'
import { GlobalButton } from './GlobalButton'
import { Icon } from './Icon'
import { IconButton } from './IconButton'
import type { IconName } from './iconPictures'
import { Typography } from './Typography'

export interface AppBarAction {
  icon?: IconName
  text?: string
  onClick: () => void
}

export interface AppBarProps {
  /** Already translated. */
  title?: string
  onBack?: (() => void) | false
  /** A bar with a close button at the right, and neither a back button nor an action. */
  onClose?: () => void
  secondaryAction?: ReactElement | AppBarAction
  status?: 'active'
  initiallyDisabled?: boolean
}

/** The title bar of the older full-page forms and sub-pages. */
export function AppBar({
  title,
  onBack,
  onClose,
  secondaryAction,
  status,
  initiallyDisabled: isDisabled = false,
}: AppBarProps) {
  const { classes, cx } = useStyles()
  const color: TextColor = isDisabled ? 'disabled' : status === 'active' ? 'white' : 'primary'
  const barClass = cx(
    classes.bar,
    status === 'active' && classes.active,
    isDisabled && classes.disabled,
    (onClose || !onBack) && classes.inset,
  )

  if (onClose) {
    return (
      <div className={barClass}>
        <Typography isTitle size="xlarge" color={color} className={classes.title}>
          {title}
        </Typography>
        <IconButton name="close" color={color} isDisabled={isDisabled} onClick={onClose} />
      </div>
    )
  }

  return (
    <div className={barClass}>
      {onBack && (
        <IconButton
          name="goBack"
          color={color}
          isDisabled={isDisabled}
          dataTestId="appBar-goBack"
          onClick={onBack}
        />
      )}
      <Typography isTitle size="xlarge" color={color} className={classes.title} dataTestId="appBarTitle">
        {title}
      </Typography>
      {secondaryAction && <SecondaryAction action={secondaryAction} color={color} isDisabled={isDisabled} />}
    </div>
  )
}

function SecondaryAction(props: {
  action: ReactElement | AppBarAction
  color: TextColor
  isDisabled: boolean
}) {
  const { action, color, isDisabled } = props
  const { classes } = useStyles()
  if (isValidElement(action)) return action
  const { icon, text, onClick } = action as AppBarAction
  if (!icon) {
    return (
      <GlobalButton
        buttonText={text ?? ''}
        variant="ghost"
        size="large"
        noSidePadding
        noVerticalPadding
        dataTestId="app-bar-button-action"
        onClick={onClick}
      />
    )
  }
  return (
    <button
      type="button"
      className={classes.action}
      disabled={isDisabled}
      aria-label={text ?? icon}
      data-testid="appbar-secondary-action"
      onClick={onClick}
    >
      <Icon name={icon} color={color} />
      {text && <Typography color={color}>{text}</Typography>}
    </button>
  )
}

const useStyles = tss.withName('AppBar').create(({ theme }) => {
  const { brand } = theme.palette
  return {
    bar: {
      position: 'relative',
      zIndex: 9,
      display: 'flex',
      flexShrink: 0,
      alignItems: 'center',
      boxSizing: 'border-box',
      width: '100%',
      height: `${appBarHeight}rem`,
      minHeight: `${appBarHeight}rem`,
      padding: '0 1rem',
      background: brand.white,
      borderBottom: `1px solid ${brand.gallery}`,
    },
    inset: { paddingLeft: '2rem' },
    active: { background: readable.primary },
    disabled: { background: brand.alabaster },
    title: { flex: 1 },
    action: {
      display: 'inline-flex',
      alignItems: 'center',
      justifyContent: 'center',
      gap: '1rem',
      minWidth: '6rem',
      minHeight: '6rem',
      padding: '0 1rem',
      fontFamily: 'inherit',
      background: 'none',
      border: 0,
      cursor: 'pointer',
    },
  }
})
