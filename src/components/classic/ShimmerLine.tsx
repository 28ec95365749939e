import { keyframes } from 'tss-react'
import { tss } from '#/foundation/theme'

/** A line with a light that runs over it while something loads. */
export function ShimmerLine() {
  const { classes } = useStyles()
  return (
    <div className={classes.line}>
      <div className={classes.gap} />
    </div>
  )
}

const pass = keyframes({ from: { transform: 'translateX(-100%)' }, to: { transform: 'translateX(100%)' } })

const useStyles = tss.withName('ShimmerLine').create(({ theme }) => {
  const { grey } = theme.palette
  return {
    line: {
      position: 'relative',
      height: '2rem',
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
