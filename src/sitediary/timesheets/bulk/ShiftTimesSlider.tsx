/*
 * Draws one bar for each shift, marks the current one, and writes below them the scheduled times
 * and the translated position among the shifts, all from props and with no state of its own.
 */
import { classNames } from '#/components/kit/classNames'
import { t } from '#/foundation/texts/translator'
import { formatIsoTime } from '#/util/dates'
import './ShiftTimesSlider.css'

interface ShiftTimesSliderProps {
  startTime: string
  endTime: string
  /** From 1. */
  slide: number
  /**
   * Also the number of bars. With `slides` 3 and `slide` 2 the bars have places 0, 1 and 2, and
   * place 1 is marked.
   */
  slides: number
}

/** Which of the day's shifts is on screen. */
export const ShiftTimesSlider = ({ startTime, endTime, slide, slides }: ShiftTimesSliderProps) => (
  <div className="shift-times-slider caption">
    <div className="shift-times-slider-bars" aria-hidden="true">
      {Array.from({ length: slides }, (_, place) => (
        <div key={place} className={classNames(place === slide - 1 && 'current')} />
      ))}
    </div>
    <div className="shift-times-slider-texts">
      <span>
        {t(
          'siteDiary.bulkTimesheets.shiftTimesSlider.scheduled',
          formatIsoTime(startTime),
          formatIsoTime(endTime),
        )}
      </span>
      <span>{t('siteDiary.bulkTimesheets.shiftTimesSlider.xOfY', slide, slides)}</span>
    </div>
  </div>
)
