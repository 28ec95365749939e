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

const pass = keyframes({ from: { transform: 'translateX(-100%)' }, to: { transform: 'translateX(100%)' } })

const useStyles = tss.withName('ShimmerLine').create(({ theme }) => {
  const { grey } = theme.palette
  return {
    line: {
      position: 'relative',
      overflow: 'hidden',
      background: grey[200],
      '&::before': {
        position: 'absolute',
        inset: 0,
        background: `linear-gradient(to right, ${grey[200]}, ${grey[300]}, ${grey[200]})`,
        // Moved as a whole it runs on while the page is busy with what has come.
        animation: `${pass} 1.5s linear infinite`,
        content: '""',
      },
    },
    gap: {
      position: 'relative',
      width: '1rem',
      height: '100%',
      marginLeft: '35%',
      background: theme.palette.brand.white,
    },
  }
})
