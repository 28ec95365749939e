/*
 * Sets an icon and a text in one inline row; every prop but `text` goes on to the icon, and its
 * `color` is used for the text too.
 */
import { tss } from '#/foundation/theme'
import { Icon, type IconProps } from './Icon'
import { Typography } from './Typography'

/** An icon with its word beside it. */
export function LabelledIcon({ text, ...icon }: IconProps & { text: string }) {
  const { classes } = useStyles()
  return (
    <span className={classes.pair}>
      <Icon {...icon} />
      <Typography color={icon.color} noPadding>
        {text}
      </Typography>
    </span>
  )
}

const useStyles = tss.withName('LabelledIcon').create(() => ({
  pair: { display: 'inline-flex', alignItems: 'center', gap: '1rem' },
}))
