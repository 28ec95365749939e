import type { HTMLAttributes } from 'react'
import { tss } from '#/foundation/theme'

export interface CardProps extends HTMLAttributes<HTMLDivElement> {
  /** Of the inner column. */
  className?: string
  dataTestId?: string
}

/** A white box that can be tapped as a whole. */
export function Card({ className, dataTestId, children, ...container }: CardProps) {
  const { classes, cx } = useStyles()
  return (
    <div
      data-testid={dataTestId}
      {...container}
      className={cx(classes.card, container.onClick && classes.tappable)}
    >
      <div className={cx(classes.column, className)}>{children}</div>
    </div>
  )
}

const useStyles = tss.withName('Card').create(({ theme }) => ({
  card: {
    padding: theme.spacing.medium,
    background: theme.palette.brand.white,
    border: 'var(--app-card-list-border)',
    borderRadius: 'var(--app-corner-radius)',
  },
  tappable: { cursor: 'pointer' },
  column: { display: 'flex', flexDirection: 'column' },
}))
