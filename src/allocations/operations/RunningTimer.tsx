import type { DateTime } from 'luxon'
import { Typography } from '#/components/classic/Typography'
import { useTimer } from '#/foundation/hooks'

/** How long it has been going on. */
export function RunningTimer({ startTime }: { startTime: DateTime }) {
  const { diff } = useTimer({ startAt: startTime, autoRun: true })
  return (
    <Typography size="xlarge" noPadding>
      <span role="timer">{diff}</span>
    </Typography>
  )
}
