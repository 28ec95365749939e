import { useLayoutEffect, useRef, useState } from 'react'
import { tss } from '#/foundation/theme'
import { Avatar, avatarSizes, type AvatarProps } from './Avatar'
import { Typography } from './Typography'

const slotWidth = avatarSizes.small * 8

/** As many small avatars as fit, at the right of their row, and the number of the others. */
export function AvatarStack({ avatars }: { avatars: readonly AvatarProps[] }) {
  const { classes } = useStyles()
  const stack = useRef<HTMLDivElement>(null)
  const [width, setWidth] = useState(0)

  useLayoutEffect(() => {
    const element = stack.current
    if (!element) return
    const measure = () => setWidth(element.getBoundingClientRect().width)
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    return () => observer.disconnect()
  }, [])

  const fitting = Math.floor(width / slotWidth)
  const hidden = avatars.length - fitting
  return (
    <div ref={stack} className={classes.stack}>
      {avatars.slice(0, fitting).map((avatar, index) => (
        <div key={index} className={classes.slot}>
          <Avatar {...avatar} size="small" hideText />
        </div>
      ))}
      {hidden > 0 && (
        <div className={classes.slot}>
          <Typography size="small" noPadding>
            {hidden}+
          </Typography>
        </div>
      )}
    </div>
  )
}

const useStyles = tss.withName('AvatarStack').create(({ theme }) => ({
  stack: { display: 'flex', flex: 1, justifyContent: 'flex-end', minWidth: 0 },
  slot: {
    display: 'flex',
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
    boxSizing: 'content-box',
    width: '3rem',
    height: '3rem',
    marginLeft: '-1rem',
    overflow: 'hidden',
    background: theme.palette.brand.gallery,
    border: `2px solid ${theme.palette.brand.white}`,
    borderRadius: '50%',
  },
}))
