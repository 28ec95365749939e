import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import { formatDurationHours } from '../../models/diaryTime'

interface TotalTimeProps {
  /** A translation key. */
  label: string
  minutes: number
}

export const TotalTime = ({ label, minutes }: TotalTimeProps) => (
  <div className="time-card-total">
    <Typography>{`${t(label).replace(/: *$/, '')}:`}</Typography>
    <Typography color={minutes < 0 ? 'error' : undefined}>{formatDurationHours(minutes)}</Typography>
  </div>
)
