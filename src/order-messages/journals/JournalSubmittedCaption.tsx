import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import { formatPreciseTime } from '#/util/dateFormatters'

interface JournalSubmittedCaptionProps {
  /** Unix seconds. */
  date: number | string
  name: string | null
}

/** When an entry was written, and by whom. */
export const JournalSubmittedCaption = ({ date, name }: JournalSubmittedCaptionProps) => (
  <div>
    <Typography size="small" color="hint" noPadding>
      {`${t('journal.submitted')}: ${formatPreciseTime(Number(date))}`}
    </Typography>
    <Typography size="small" color="hint" noPadding>
      {t('journal.by', name ?? '')}
    </Typography>
  </div>
)
