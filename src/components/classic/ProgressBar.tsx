import { useEffect, useState } from 'react'
import { tss, type TextSizeName } from '#/foundation/theme'
import { formatNumber } from '#/util/inWords'
import { Typography } from './Typography'

export interface ProgressBarProps {
  /** Already translated. */
  label: string
  percentageCompleted: number
  amountCompleted: number
  expectedAmount?: number | null
  unit?: string
  labelSize?: TextSizeName
}

const tick = 20

/** An amount against the one that is expected; it counts up before the user's eyes. */
export function ProgressBar({
  label,
  percentageCompleted,
  amountCompleted,
  expectedAmount,
  unit = '',
  labelSize = 'small',
}: ProgressBarProps) {
  const [shownAmount, setShownAmount] = useState(0)
  const { classes } = useStyles()

  useEffect(() => {
    if (shownAmount === amountCompleted) return
    const next = shownAmount + Math.ceil(amountCompleted / 100)
    const counting = setTimeout(() => setShownAmount(Math.min(next, amountCompleted)), tick)
    return () => clearTimeout(counting)
  }, [shownAmount, amountCompleted])

  const share = expectedAmount ? (shownAmount / expectedAmount) * 100 : 0
  const width = expectedAmount ? Math.min(Math.max(share, 5), 100) : 0
  const background = share > 100 ? '#ffbf1c' : shownAmount ? 'rgb(92 184 92)' : undefined
  return (
    <div>
      <Typography size={labelSize}>{`${label} ${percentageCompleted}%`}</Typography>
      <div className={classes.track}>
        <div
          className={classes.fill}
          data-testid="progress-fill"
          style={{ width: `${width}%`, background }}
        />
        <Typography noPadding className={classes.amount}>
          {formatNumber(shownAmount)}
          {expectedAmount ? ` / ${formatNumber(expectedAmount)} ${unit}` : ''}
        </Typography>
      </div>
    </div>
  )
}

const useStyles = tss.withName('ProgressBar').create(() => ({
  track: {
    position: 'relative',
    overflow: 'hidden',
    background: 'var(--ion-color-secondary-tint)',
    borderRadius: 15,
  },
  fill: {
    position: 'absolute',
    inset: '0 auto 0 0',
    transition: 'width 50ms linear, background 50ms linear',
  },
  amount: { position: 'relative', padding: '0.5rem 1rem', textAlign: 'center' },
}))
