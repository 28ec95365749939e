import { tss } from '#/foundation/theme'
import { Icon } from './Icon'
import type { IconName } from './iconPictures'
import { Typography } from './Typography'

export interface EmptyStateNoticeProps {
  /** Already translated. */
  primaryText: string
  secondaryText?: string
  icon?: IconName
}

/** Says in the middle of a place why there is nothing. */
export function EmptyStateNotice({ primaryText, secondaryText, icon }: EmptyStateNoticeProps) {
  const { classes } = useStyles()
  return (
    <div className={classes.notice}>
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
}))
