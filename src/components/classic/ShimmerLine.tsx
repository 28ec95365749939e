import { keyframes } from 'tss-react'
import { tss } from '#/foundation/theme'

export interface ShimmerLineProps {
  /** In rem. */
  height?: number
  /** A white gap in the line. */
  hasBreak?: boolean
  /** Ends somewhere before the edge, as texts do. */
  variableWidth?: boolean
  className?: string
}

/** A line with a light that runs over it while something loads. */
export function ShimmerLine({
  height = 2,
  hasBreak = true,
  variableWidth = false,
  className,
}: ShimmerLineProps) {
  const { classes, cx } = useStyles()
  return (
    <div
      className={cx(classes.line, className)}
      style={{ height: `${height}rem`, width: variableWidth ? '75%' : '100%' }}
    >
      {hasBreak && <div className={classes.gap} />}
    </div>
  )
}

const shimmer = keyframes({
  from: { backgroundPosition: '-468px 0' },
  to: { backgroundPosition: '468px 0' },
})

const useStyles = tss.withName('ShimmerLine').create(({ theme }) => {
  const { grey } = theme.palette
  return {
    line: {
      background: `linear-gradient(to right, ${grey[200]} 8%, ${grey[300]} 18%, ${grey[200]} 33%)`,
      backgroundSize: '800px 104px',
      animation: `${shimmer} 1.5s linear infinite`,
    },
    gap: {
      width: '1rem',
      height: '100%',
      marginLeft: '35%',
      background: theme.palette.brand.white,
    },
  }
})
