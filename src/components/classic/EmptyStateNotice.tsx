import { tss } from '#/foundation/theme'
import { Icon } from './Icon'
import type { IconName } from './iconPictures'
import { Typography } from './Typography'

export interface EmptyStateNoticeProps {
  /** Already translated. */
  primaryText: string
  secondaryText?: string
  icon?: IconName
  /** Takes the height of its place. */
  fullHeight?: boolean
}

/** Says in the middle of a place why there is nothing. */
export function EmptyStateNotice({
  primaryText,
  secondaryText,
  icon,
  fullHeight = false,
}: EmptyStateNoticeProps) {
  const { classes, cx } = useStyles()
  return (
    <div className={cx(classes.notice, fullHeight && classes.fullHeight)}>
      {icon && <Icon name={icon} size="xxlarge" color="hint" />}
      <Typography>{primaryText}</Typography>
      {secondaryText && (
        <Typography size="medium" color="hint">
          {secondaryText}
        </Typography>
      )}
    </div>
  )
}

const useStyles = tss.withName('EmptyStateNotice').create(() => ({
  notice: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    boxSizing: 'border-box',
    padding: '4rem',
    textAlign: 'center',
  },
  fullHeight: { height: '100%' },
}))
