import { useState } from 'react'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { InputFrame } from '#/components/classic/inputs/InputFrame'
import { TimeInput } from '#/components/classic/inputs/TimeInput'
import { Typography } from '#/components/classic/Typography'
import { ActivityPicker } from '#/components/kit/ActivityPicker'
import { Sheet } from '#/components/kit/Sheet'
import { SwipeToDelete } from '#/components/kit/swipe/SwipeToDelete'
import { t } from '#/foundation/texts/translator'
import {
  dayOfStart,
  isBreakEntry,
  toDiaryActivityEntry,
  toFormActivityEntry,
} from '../../models/activityEntries'
import { getDefaultBreakMinutes } from '../../models/breakOptions'
import { MINUTES_PER_HOUR, timeFromDateTime, toDiaryDateTime, type BlockTime } from '../../models/diaryTime'
import { SiteDiaryStore, toDiaryActivity } from '../../models/SiteDiaryStore'
import type { DiaryActivity, DiaryActivityEntry, TimeBlock } from '../../models/TimeBlock'

interface TimeCardActivitiesProps {
  block: TimeBlock
  /** Says on which day a time after midnight lies. */
  schedule: BlockTime
  /** The minutes of break count as long as no break is timed. */
  onChange: (entries: readonly DiaryActivityEntry[], untimedBreak?: number) => void
}

/** What a worker did, and when; breaks are among it. */
export function TimeCardActivities({ block, schedule, onChange }: TimeCardActivitiesProps) {
  const entries = block.activities ?? []
  /** For which entry an activity is being chosen; for a new one it is the place after the last. */
  const [chosenFor, setChosenFor] = useState<number | null>(null)

  const changeTime = (at: number, field: 'start_datetime' | 'end_datetime', time: string) => {
    if (!time) return
    const entry = { ...toFormActivityEntry(entries[at]!), [field]: time }
    const day = field === 'start_datetime' ? dayOfStart(time, schedule) : entry.day
    onChange(entries.with(at, toDiaryActivityEntry({ ...entry, day })))
  }
  const add = (activity: DiaryActivity) => {
    const date = SiteDiaryStore.siteDiarySummary.date!
    const { end } = block.time
    const hour = {
      start_datetime: toDiaryDateTime(end, date),
      end_datetime: toDiaryDateTime(end + MINUTES_PER_HOUR, date),
    }
    onChange([...entries, { ...hour, activity }])
  }
  const remove = (at: number) => {
    const others = entries.toSpliced(at, 1)
    const wasLastBreak = isBreakEntry(entries[at]!) && !others.some(isBreakEntry)
    onChange(others, wasLastBreak ? getDefaultBreakMinutes() : undefined)
  }
  const choose = (activity: DiaryActivity) => {
    const entry = entries[chosenFor!]
    if (entry) onChange(entries.with(chosenFor!, { ...entry, activity }))
    else add(activity)
    setChosenFor(null)
  }
  const { breakActivity } = SiteDiaryStore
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
            {isBreakEntry(entry) ? (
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
                onChange={(time) => changeTime(at, 'start_datetime', time)}
              />
              <TimeInput
                label="EndTime"
                value={timeFromDateTime(entry.end_datetime)}
                onChange={(time) => changeTime(at, 'end_datetime', time)}
              />
            </div>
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
