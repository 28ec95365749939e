import { observer } from 'mobx-react-lite'
import { Typography } from '#/components/classic/Typography'
import { dateInWords } from '#/util/inWords'
import { SiteDiaryStore } from '../models/SiteDiaryStore'

/** The day of the diary at hand, under the title of its page. */
export const DiaryDate = observer(function DiaryDate() {
  const { date } = SiteDiaryStore.siteDiarySummary
  return (
    <Typography color="hint" className="site-diary-date">
      {date && dateInWords(date, 'ccc, dd LLL yyyy')}
    </Typography>
  )
})
