import { DateTime } from 'luxon'
import type { ResultDataEntry } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { formatClockHours } from '#/util/dateFormatters'
import { dateInWords } from '#/util/inWords'

const formatMoment = (value: unknown) => {
  const date = DateTime.fromISO(String(value ?? ''))
  if (!date.isValid) return ''
  return `${dateInWords(date, 'dd LLL yyyy')} ${t('dockets.preview.at')} ${date.toFormat('hh:mm a')}`
}

const Minutes = ({ label, minutes }: { label: string; minutes: number }) => (
  <span>
    {t(label)} <b>{formatClockHours(minutes / 60)} H</b>
  </span>
)

/** From when to when somebody has worked. */
export function ReviewShiftAnswer({ value }: { value: ResultDataEntry }) {
  const { value1, value2, break_time, total_time } = value
  const hasBreak = typeof break_time === 'number'
  return (
    <>
      {[
        ['From', value1],
        ['To', value2],
      ].map(([label, moment]) => (
        <div key={String(label)} className="review-answer">
          <div className="review-question">
            <b>Q.</b> {t(String(label))}
          </div>
          <p className="review-text">{formatMoment(moment)}</p>
        </div>
      ))}
      {(hasBreak || !!total_time) && (
        <div className="review-answer review-times">
          {hasBreak && <Minutes label="common.BreakTime" minutes={break_time} />}
          {!!total_time && <Minutes label="TotalTime" minutes={total_time} />}
        </div>
      )}
    </>
  )
}
