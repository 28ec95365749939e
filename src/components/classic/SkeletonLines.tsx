import type { HTMLAttributes } from 'react'
import { tss } from '#/foundation/theme'
import { SkeletonText, type SkeletonTextProps } from './SkeletonText'

export interface SkeletonLinesProps extends HTMLAttributes<HTMLDivElement> {
  lines?: number
  loadingTextProps?: SkeletonTextProps
}

/** A card of placeholder lines. */
export function SkeletonLines({ lines = 3, loadingTextProps, className, ...container }: SkeletonLinesProps) {
  const { classes, cx } = useStyles()
  return (
    <div aria-busy="true" {...container} className={cx(classes.card, className)}>
      {Array.from({ length: lines }, (_, line) => (
        <SkeletonText key={line} {...loadingTextProps} />
      ))}
    </div>
  )
}

const useStyles = tss.withName('SkeletonLines').create(({ theme }) => ({
  card: {
    padding: '2rem',
    background: theme.palette.brand.white,
    border: 'var(--app-card-list-border)',
    borderRadius: 'var(--app-corner-radius)',
  },
}))
