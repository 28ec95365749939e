import { useState } from 'react'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { InputFrame } from '#/components/classic/inputs/InputFrame'
import { TimeInput } from '#/components/classic/inputs/TimeInput'
import { Typography } from '#/components/classic/Typography'
import { ActivityPicker } from '#/components/kit/ActivityPicker'
import { Sheet } from '#/components/kit/Sheet'
import { SwipeToDelete } from '#/components/kit/swipe/SwipeToDelete'
import { t } from '#/foundation/texts/translator'
import { parseTimeToMinutes, placeEnd, placeTime, type ClockSpan } from '#/util/typedTimes'
import { isBreakEntry, spanOfEntry, timesOfSpan } from '../../models/activityEntries'
import { getDefaultBreakMinutes } from '../../models/breakOptions'
import { MINUTES_PER_HOUR, timeFromDateTime } from '../../models/diaryTime'
import { SiteDiaryStore, toDiaryActivity } from '../../models/SiteDiaryStore'
import type { DiaryActivity, DiaryActivityEntry, TimeBlock } from '../../models/TimeBlock'
import { StartDay } from './StartDay'

interface TimeCardActivitiesProps {
  block: TimeBlock
  /** With what else was done it says on which day a time after midnight lies. */
  schedule: ClockSpan
  /** The minutes of break count as long as no break is timed. */
  onChange: (entries: readonly DiaryActivityEntry[], untimedBreak?: number) => void
}

/** What a worker did, and when; breaks are among it. */
export function TimeCardActivities({ block, schedule, onChange }: TimeCardActivitiesProps) {
  const { day, breakActivity } = SiteDiaryStore
  const entries = block.activities ?? []
  /** For which entry an activity is being chosen; for a new one it is the place after the last. */
  const [chosenFor, setChosenFor] = useState<number | null>(null)

  const spans = entries.map((entry) => spanOfEntry(entry, day.date))
  const near = (at: number) => [schedule, ...spans.toSpliced(at, 1)]
  /** The end follows. */
  const changeSpan = (at: number, { start, end }: ClockSpan) =>
    onChange(
      entries.with(at, { ...entries[at]!, ...timesOfSpan({ start, end: placeEnd(end, start) }, day.date) }),
    )
  const changeTime = (at: number, field: keyof ClockSpan, text: string) => {
    if (!text) return
    const time = parseTimeToMinutes(text)
    const span = spans[at]!
    changeSpan(at, {
      ...span,
      [field]: field === 'start' ? placeTime(time, near(at), span).at : time,
    })
  }
  const add = (activity: DiaryActivity) => {
    const start = spans.length > 0 ? Math.max(...spans.map(({ end }) => end)) : block.time.start
    onChange([...entries, { ...timesOfSpan({ start, end: start + MINUTES_PER_HOUR }, day.date), activity }])
  }
  const remove = (at: number) => {
    const others = entries.toSpliced(at, 1)
    const isBreak = (entry: DiaryActivityEntry) => isBreakEntry(entry, day)
    const wasLastBreak = isBreak(entries[at]!) && !others.some(isBreak)
    onChange(others, wasLastBreak ? getDefaultBreakMinutes() : undefined)
  }
  const choose = (activity: DiaryActivity) => {
    const entry = entries[chosenFor!]
    if (entry) onChange(entries.with(chosenFor!, { ...entry, activity }))
    else add(activity)
    setChosenFor(null)
  }
  return (
    <>
      {entries.map((entry, at) => (
        <SwipeToDelete
          // An entry has nothing else that tells it from its neighbours while it is changed.
          key={at}
          autoClose
          disabled={entries.length === 1}
          onDelete={() => remove(at)}
        >
          <div className="time-card-activity">
            {isBreakEntry(entry, day) ? (
              <Typography>{t('Break')}</Typography>
            ) : (
              <InputFrame
                isPicker
                label="Activity"
                controlIcon="dropDown"
                onFocusChange={(isFocused) => isFocused && setChosenFor(at)}
              >
                <Typography noWrap>{entry.activity.name}</Typography>
              </InputFrame>
            )}
            <div className="time-card-times">
              <TimeInput
                label="StartTime"
                value={timeFromDateTime(entry.start_datetime)}
                onChange={(time) => changeTime(at, 'start', time)}
              />
              <TimeInput
                label="EndTime"
                value={timeFromDateTime(entry.end_datetime)}
                onChange={(time) => changeTime(at, 'end', time)}
              />
            </div>
            <StartDay
              time={spans[at]!}
              near={near(at)}
              onChange={(start) => changeSpan(at, { ...spans[at]!, start })}
            />
          </div>
        </SwipeToDelete>
      ))}
      <div className="time-card-buttons">
        <GlobalButton
          buttonText={t('siteDiary.addActivity')}
          variant="ghost"
          onClick={() => setChosenFor(entries.length)}
        />
        {breakActivity && (
          <GlobalButton
            buttonText={t('siteDiary.addBreak')}
            variant="ghost"
            onClick={() => add(breakActivity)}
          />
        )}
      </div>
      <Sheet isOpen={chosenFor !== null} onClose={() => setChosenFor(null)}>
        <ActivityPicker
          viewContext="modal"
          selectedActivityIdOrDbId={entries[chosenFor ?? -1]?.activity.id}
          onBack={() => setChosenFor(null)}
          onSelect={(activity) => choose(toDiaryActivity(activity))}
        />
      </Sheet>
    </>
  )
}
